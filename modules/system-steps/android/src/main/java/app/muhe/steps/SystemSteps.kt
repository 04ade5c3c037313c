package app.muhe.steps

import app.muhe.steps.Access.ABSENT
import app.muhe.steps.Access.ALLOWED
import app.muhe.steps.Access.BLOCKED
import app.muhe.steps.Access.NEVER_ASKED
import app.muhe.steps.Access.REFUSED
import java.time.Instant
import java.time.LocalDate
import java.util.concurrent.TimeoutException
import java.util.concurrent.atomic.AtomicReference
import kotlinx.coroutines.CancellationException
import kotlinx.coroutines.CompletableDeferred
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.async
import kotlinx.coroutines.withTimeoutOrNull

/** More than anybody walks in a day. */
private const val MAX_STEPS = 200_000L

private const val HEALTH = "ANDROID_HEALTH"
private const val SENSOR = "ANDROID_SENSOR"

data class StepSample(
  val date: String,
  val steps: Int,
  val source: String,
  val sampledAt: Instant,
  /** The other source might know more. */
  val canTryCounter: Boolean,
) {
  fun toMap() = mapOf(
    "date" to date,
    "steps" to steps,
    "source" to source,
    "sampledAt" to sampledAt.toString(),
    "canTryCounter" to canTryCounter,
  )
}

/** Chooses between the phone's two sources of steps, and asks the user for them. */
class SystemSteps(
  private val health: HealthRecords,
  private val sensor: CounterSensor,
  private val time: PhoneTime,
  private val memory: StepMemory,
  private val readLimitMs: Long = 10_000,
) {
  private val counter = StepCounter(sensor, time, memory)
  private val openQuestion = AtomicReference<CompletableDeferred<Unit>?>()

  // Outside the caller's own scope, so that nobody has to wait for a call that never returns.
  private val healthCalls = CoroutineScope(Dispatchers.IO + SupervisorJob())

  private suspend fun <T> fromHealth(read: suspend HealthRecords.() -> T): Result<T> {
    val answer = healthCalls.async { runCatching { health.read() } }
    return withTimeoutOrNull(readLimitMs) { answer.await() }
      ?: Result.failure<T>(TimeoutException()).also { answer.cancel() }
  }

  /** Where there are no health records, nobody has to choose. */
  private inline fun isCounterInUse(counterAccess: Access, healthAccess: () -> Access?) =
    counterAccess == ALLOWED && (memory.isCounterChosen || healthAccess() == ABSENT)

  suspend fun isHealthAbsent() = fromHealth { access() }.getOrNull() == ABSENT

  suspend fun status(): String {
    val healthAccess = fromHealth { access() }.getOrDefault(REFUSED)
    val counterAccess = sensor.access()
    return when {
      healthAccess == ALLOWED || isCounterInUse(counterAccess) { healthAccess } -> "ready"
      healthAccess == NEVER_ASKED || healthAccess == REFUSED -> "permission-required"
      healthAccess == ABSENT && counterAccess == NEVER_ASKED -> "permission-required"
      counterAccess != ABSENT && counterAccess != BLOCKED -> "counter-permission-required"
      healthAccess == BLOCKED || counterAccess == BLOCKED -> "permission-denied"
      health.isInstallable -> "provider-required"
      else -> "unavailable"
    }
  }

  /** Asks for one source. By itself the app asks only what this user has never been asked. */
  suspend fun requestAccess(automatic: Boolean, wantsCounter: Boolean): String {
    val answered = CompletableDeferred<Unit>()
    if (!openQuestion.compareAndSet(null, answered)) throw StepFailure("ERR_STEPS_BUSY", "The user is being asked")
    return try {
      val healthAccess = fromHealth { access() }.getOrDefault(REFUSED)
      val isForCounter = wantsCounter || healthAccess == ABSENT
      val source = if (isForCounter) sensor else health
      val access = if (isForCounter) sensor.access() else healthAccess
      if (access == NEVER_ASKED || (!automatic && (access == REFUSED || access == BLOCKED))) {
        source.ask { answered.complete(Unit) }
        answered.await()
      }
      if (isForCounter && sensor.access() == ALLOWED) memory.isCounterChosen = true
      status()
    } catch (failure: Exception) {
      throw coded(failure)
    } finally {
      openQuestion.set(null)
    }
  }

  /** The system's window has gone. Its answer is lost when the screen beneath was closed meanwhile. */
  fun windowClosed() {
    openQuestion.get()?.complete(Unit)
  }

  /** The app is in front again: only there does the sensor speak. */
  suspend fun resume() {
    try {
      if (isCounterInUse(sensor.access()) { fromHealth { access() }.getOrNull() }) counter.listen()
    } catch (_: RuntimeException) {
      // Nobody asked for steps yet; who does meets the same failure and is told.
    }
  }

  suspend fun readToday(date: String) = sampleOf(date) { start ->
    val access = fromHealth { access() }
    // No number where the user has not allowed them.
    val found = access.mapCatching {
      if (it == ALLOWED) fromHealth { stepsBetween(start, time.now()) }.getOrThrow() else null
    }
    val steps = found.getOrNull() ?: 0
    val counterAccess = sensor.access()
    val isCounting = isCounterInUse(counterAccess) { access.getOrNull() }
    val counted = if (isCounting) runCatching { counter.stepsToday() } else null
    val failure = found.exceptionOrNull()
    when {
      // Another app may have written down a short walk only.
      steps > 0 && steps >= (counted?.getOrNull() ?: 0) -> sample(date, steps, HEALTH)
      counted != null -> sample(date, counted.getOrThrow(), SENSOR)
      failure is SecurityException -> throw StepFailure("ERR_STEPS_PERMISSION", "Health Connect was withdrawn", failure)
      found.isSuccess && found.getOrNull() == null -> throw missingAccess(access.getOrNull(), counterAccess)
      counterAccess == ABSENT || counterAccess == BLOCKED ->
        throw if (failure == null) StepFailure("ERR_STEPS_NO_DATA", "No steps in Health Connect") else failure
      failure != null -> throw StepFailure("ERR_STEPS_COUNTER_OPTION", "Health Connect cannot be read", failure)
      else -> sample(date, 0, HEALTH, canTryCounter = true)
    }
  }

  suspend fun readCounter(date: String) = sampleOf(date) {
    val access = sensor.access()
    if (access != ALLOWED) throw missingAccess(ABSENT, access)
    sample(date, counter.stepsToday(), SENSOR)
  }

  private fun missingAccess(healthAccess: Access?, counterAccess: Access) = when {
    healthAccess != ABSENT -> StepFailure("ERR_STEPS_PERMISSION", "Health Connect is not allowed")
    counterAccess != ABSENT -> StepFailure("ERR_STEPS_SENSOR_PERMISSION", "The step counter is not allowed")
    health.isInstallable -> StepFailure("ERR_STEPS_PROVIDER", "Health Connect is missing or too old")
    else -> StepFailure("ERR_STEPS_UNAVAILABLE", "Nothing on this phone counts steps")
  }

  private fun sample(date: String, steps: Long, source: String, canTryCounter: Boolean = false): StepSample {
    check(steps in 0..MAX_STEPS) { "Nobody walks $steps steps in a day" }
    return StepSample(date, steps.toInt(), source, time.now(), canTryCounter)
  }

  /** The day must be today before and after, or steps would be booked on the wrong one. */
  private suspend fun sampleOf(date: String, read: suspend (start: Instant) -> StepSample): StepSample {
    requireToday(date)
    val sample = try {
      read(startOfBeijingDay(LocalDate.parse(date)))
    } catch (failure: Exception) {
      throw coded(failure)
    }
    requireToday(date)
    return sample
  }

  private fun coded(failure: Exception) = when (failure) {
    is StepFailure, is CancellationException -> failure
    else -> StepFailure("ERR_STEPS_READ", "The steps cannot be read: $failure", failure)
  }

  private fun requireToday(date: String) {
    val today = beijingDay(time.now())
    if (date != today.toString()) throw StepFailure("ERR_STEPS_DATE", "It is $today in Beijing, not $date")
  }
}
