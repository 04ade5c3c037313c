package app.muhe.steps

import java.time.LocalDate
import kotlinx.coroutines.flow.MutableStateFlow
import kotlinx.coroutines.flow.filterNotNull
import kotlinx.coroutines.flow.first
import kotlinx.coroutines.withTimeoutOrNull

/** A day's steps: those of earlier starts of the phone, and what the sensor has added to its base since. */
data class StepCount(
  val day: LocalDate,
  val startNumber: Int,
  val carried: Long,
  val base: Long,
  val value: Long,
  /** Counting begins here, which the user has not been told yet. */
  val isFirst: Boolean = false,
) {
  val steps get() = carried + value - base

  override fun toString() = listOf(day, startNumber, carried, base, value, isFirst).joinToString(" ")

  companion object {
    /** Null for a text that is no count. */
    fun parse(text: String): StepCount? = runCatching {
      val parts = text.split(" ")
      val (carried, base, value) = parts.subList(2, 5).map(String::toLong)
      StepCount(LocalDate.parse(parts[0]), parts[1].toInt(), carried, base, value, parts[5].toBoolean())
    }.getOrNull()
  }
}

/** Makes the steps of a day out of a sensor that knows only the steps since the phone's start. */
class StepCounter(
  private val sensor: CounterSensor,
  private val time: PhoneTime,
  private val memory: StepMemory,
  private val valueLimitMs: Long = 5_000,
) {
  /** Null until the sensor has spoken since it was last asked. */
  private val newest = MutableStateFlow<Long?>(null)
  private var last: Long? = null

  /** Many phones count only while somebody listens, so this never ends. */
  fun listen() {
    newest.value = null
    sensor.listen { value ->
      take(value)
      newest.value = value
    }
  }

  suspend fun stepsToday(): Long {
    if (newest.value == null) listen()
    withTimeoutOrNull(valueLimitMs) { newest.filterNotNull().first() }
    val count = countToday() ?: throw StepFailure("ERR_STEPS_SENSOR_NO_DATA", "The step counter has not spoken yet")
    if (!count.isFirst) return count.steps
    begin()
    throw StepFailure("ERR_STEPS_SENSOR_BASELINE", "The step counter begins here")
  }

  @Synchronized
  private fun begin() {
    memory.count = memory.count?.copy(isFirst = false)
  }

  @Synchronized
  private fun take(value: Long) {
    last = value
    countToday()
  }

  /** Also without a step the day may have changed. */
  @Synchronized
  private fun countToday(): StepCount? {
    val value = last ?: return null
    val now = time.now()
    val today = beijingDay(now)
    val before = memory.count
    val hasStartedToday = beijingDay(now.minusMillis(time.sinceStartMs())) == today
    val fresh = StepCount(today, time.startNumber, carried = 0, base = if (hasStartedToday) 0 else value, value)
    val count = when {
      before == null -> fresh.copy(base = value, isFirst = true)
      before.day != today -> fresh
      before.startNumber != time.startNumber -> fresh.copy(carried = before.steps)
      // A sensor that has lost its count may have kept some of it.
      value < before.value -> fresh.copy(carried = before.steps, base = value)
      else -> before.copy(value = value)
    }
    memory.count = count
    return count
  }
}
