package app.muhe.steps

import java.io.File
import java.time.Instant
import java.time.OffsetDateTime

/** A phone whose owner, sources and clock the test plays. */
class FakePhone(at: String) : PhoneTime {
  private var time = OffsetDateTime.parse(at).toInstant()
  private var startedAt = Instant.EPOCH
  override var startNumber = 1

  private val file = File.createTempFile("steps", null).apply { deleteOnExit() }

  /** As a new process of the app finds it. */
  val memory get() = StepMemory(file)
  val sensor = FakeSensor()
  val health = FakeHealth()

  override fun now() = time

  override fun sinceStartMs() = time.toEpochMilli() - startedAt.toEpochMilli()

  fun waitUntil(at: String) {
    time = OffsetDateTime.parse(at).toInstant()
  }

  fun restart(at: String) {
    waitUntil(at)
    startedAt = time
    startNumber += 1
    sensor.value = 0
  }
}

abstract class FakePermission(var access: Access) : StepPermission {
  /** What the user does with the window; by default it stays open. */
  var answer: Access? = null
  var questions = 0

  override suspend fun access() = access

  override fun ask(whenAnswered: () -> Unit) {
    questions += 1
    access = answer ?: return
    whenAnswered()
  }
}

class FakeSensor : FakePermission(Access.ALLOWED), CounterSensor {
  private var tell: (Long) -> Unit = {}

  /** Null for a sensor that keeps silent. */
  var value: Long? = null
    set(value) {
      field = value
      value?.let(tell)
    }

  override fun listen(tell: (Long) -> Unit) {
    this.tell = tell
    value?.let(tell)
  }
}

class FakeHealth : FakePermission(Access.ABSENT), HealthRecords {
  override var isInstallable = false
  var read: suspend (start: Instant, end: Instant) -> Long = { _, _ -> 0 }

  override suspend fun stepsBetween(start: Instant, end: Instant) = read(start, end)
}
