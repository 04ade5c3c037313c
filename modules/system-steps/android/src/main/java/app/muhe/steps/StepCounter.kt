package app.muhe.steps

import java.time.Duration
import java.time.LocalDate
import kotlin.math.abs
import kotlinx.coroutines.flow.MutableStateFlow
import kotlinx.coroutines.flow.first
import kotlinx.coroutines.withTimeoutOrNull

private const val SAME_START_MS = 10_000

/** A day's steps until the sensor last spoke, and what it said. */
data class StepCount(
  val day: LocalDate,
  val steps: Long,
  /** The sensor's own count, which begins with the phone's start. */
  val value: Long,
  /** How long the phone had been running then. */
  val readAtMs: Long,
  val startNumber: Int,
  /** When the phone started, by its own clock. */
  val startedAtMs: Long,
  /** Counting begins here, which the user has not been told yet. */
  val isFirst: Boolean,
) {
  override fun toString() = listOf(day, steps, value, readAtMs, startNumber, startedAtMs, isFirst).joinToString(" ")

  companion object {
    /** Null for a text that is no count. */
    fun parse(text: String): StepCount? = runCatching {
      val parts = text.split(" ")
      val (steps, value, readAtMs) = parts.subList(1, 4).map(String::toLong)
      StepCount(LocalDate.parse(parts[0]), steps, value, readAtMs, parts[4].toInt(), parts[5].toLong(), parts[6].toBoolean())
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
  /** Since it was last asked. */
  private val hasSpoken = MutableStateFlow(false)

  /** Many phones count only while somebody listens, so this never ends. */
  fun listen() {
    hasSpoken.value = false
    sensor.listen { value ->
      take(value)
      hasSpoken.value = true
    }
  }

  suspend fun stepsToday(): Long {
    if (!hasSpoken.value) listen()
    val isSilent = withTimeoutOrNull(valueLimitMs) { hasSpoken.first { it } } == null
    val count = memory.count
    // Also without a step the day may have changed.
    val isOfToday = count?.day == beijingDay(time.now())
    if (count == null || (isSilent && !isOfToday)) {
      throw StepFailure("ERR_STEPS_SENSOR_NO_DATA", "The step counter has not spoken yet")
    }
    if (!count.isFirst) return if (isOfToday) count.steps else 0
    begin()
    throw StepFailure("ERR_STEPS_SENSOR_BASELINE", "The step counter begins here")
  }

  @Synchronized
  private fun begin() {
    memory.count = memory.count?.copy(isFirst = false)
  }

  @Synchronized
  private fun take(value: Long) {
    val before = memory.count
    val now = time.now()
    val today = beijingDay(now)
    val readAtMs = time.sinceStartMs()
    val known = before?.takeIf { it.day == today }
    val startedAtMs = now.toEpochMilli() - readAtMs
    // Android can start anew without the phone: the number rises, but the sensor counts on.
    val sameStart = before?.takeIf {
      it.startNumber == time.startNumber || abs(it.startedAtMs - startedAtMs) < SAME_START_MS
    }
    val gained = when {
      before == null -> 0
      sameStart == null -> value
      // A sensor that has lost its count may have kept some of it.
      else -> maxOf(value - sameStart.value, 0)
    }
    val gainedInMs = readAtMs - (sameStart?.readAtMs ?: 0)
    val dayMs = Duration.between(startOfBeijingDay(today), now).toMillis()
    // Nobody knows the hour of a step that was walked while the app was closed.
    val gainedToday = if (gainedInMs > dayMs) gained * dayMs / gainedInMs else gained
    memory.count = StepCount(
      day = today,
      steps = (known?.steps ?: 0) + gainedToday,
      value = value,
      readAtMs = readAtMs,
      startNumber = time.startNumber,
      startedAtMs = startedAtMs,
      isFirst = before == null || known?.isFirst == true,
    )
  }
}
