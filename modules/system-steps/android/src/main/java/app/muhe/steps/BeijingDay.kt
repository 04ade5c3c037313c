package app.muhe.steps

import java.time.Instant
import java.time.LocalDate
import java.time.ZoneOffset

private val beijing = ZoneOffset.ofHours(8)

/** The service counts days in Beijing, whatever the phone's own zone is. */
fun beijingDay(moment: Instant): LocalDate = moment.atOffset(beijing).toLocalDate()

fun startOfBeijingDay(day: LocalDate): Instant = day.atStartOfDay().toInstant(beijing)
