package app.muhe.steps

import kotlin.test.Test
import kotlin.test.assertEquals
import kotlinx.coroutines.runBlocking

class StepCounterTest {
  private val phone = FakePhone("2026-05-01T08:00:00+08:00")
  private var counter = newCounter()

  private fun newCounter() = StepCounter(phone.sensor, phone, phone.memory, valueLimitMs = 20)

  private fun stepsAt(value: Long?): Any {
    phone.sensor.value = value
    return runBlocking {
      try {
        counter.stepsToday()
      } catch (failure: StepFailure) {
        failure.code
      }
    }
  }

  private fun startCounting() {
    stepsAt(5_000)
    assertEquals(300L, stepsAt(5_300))
  }

  @Test
  fun `counting begins at the first reading, and says so once`() {
    assertEquals("ERR_STEPS_SENSOR_BASELINE", stepsAt(5_000))
    assertEquals(0L, stepsAt(5_000))
    assertEquals(40L, stepsAt(5_040))
  }

  @Test
  fun `a sensor that never speaks is given up`() {
    assertEquals("ERR_STEPS_SENSOR_NO_DATA", stepsAt(null))
  }

  @Test
  fun `a new process of the app goes on counting`() {
    startCounting()
    counter = newCounter()
    assertEquals(500L, stepsAt(5_500))
  }

  @Test
  fun `a restart of the phone loses no step of its day and invents none`() {
    startCounting()
    phone.restart("2026-05-01T12:00:00+08:00")
    counter = newCounter()
    assertEquals(320L, stepsAt(20))
    assertEquals(325L, stepsAt(25))
  }

  @Test
  fun `a count that falls without a restart invents no step`() {
    startCounting()
    phone.restart("2026-05-01T12:00:00+08:00")
    counter = newCounter()
    assertEquals(325L, stepsAt(25))
    assertEquals(325L, stepsAt(24))
    assertEquals(330L, stepsAt(29))
  }

  @Test
  fun `a restart is noticed although the new count is already higher`() {
    startCounting()
    phone.restart("2026-05-01T12:00:00+08:00")
    counter = newCounter()
    assertEquals(6_300L, stepsAt(6_000))
  }

  @Test
  fun `a new Beijing day begins at nothing, even without a step`() {
    startCounting()
    phone.waitUntil("2026-05-01T16:00:00Z")
    assertEquals(0L, stepsAt(5_300))
    assertEquals(7L, stepsAt(5_307))
  }

  @Test
  fun `steps since a start of the phone on that day are all of that day`() {
    startCounting()
    phone.restart("2026-05-02T06:00:00+08:00")
    phone.waitUntil("2026-05-02T09:00:00+08:00")
    counter = newCounter()
    assertEquals(900L, stepsAt(900))
  }
}
