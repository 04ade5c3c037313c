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
  fun `a silent sensor is given up, but not the steps that are known`() {
    assertEquals("ERR_STEPS_SENSOR_NO_DATA", stepsAt(null))
    startCounting()
    counter = newCounter()
    assertEquals(300L, stepsAt(null))
    phone.waitUntil("2026-05-02T08:00:00+08:00")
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
  fun `no step counts twice when Android starts anew without the phone`() {
    startCounting()
    phone.startNumber += 1
    counter = newCounter()
    assertEquals(300L, stepsAt(5_300))
    assertEquals(310L, stepsAt(5_310))
  }

  @Test
  fun `a new Beijing day begins at nothing, even without a step`() {
    startCounting()
    phone.waitUntil("2026-05-01T16:00:00Z")
    assertEquals(0L, stepsAt(5_300))
    assertEquals(7L, stepsAt(5_307))
  }

  @Test
  fun `steps that reach back over midnight are shared out by time`() {
    startCounting()
    phone.waitUntil("2026-05-01T20:00:00+08:00")
    stepsAt(5_300)

    fun walked(steps: Long, until: String): Any {
      phone.waitUntil("${until}:00+08:00")
      counter = newCounter()
      return stepsAt((phone.sensor.value ?: 0) + steps)
    }
    assertEquals(7_500L, walked(9_000, until = "2026-05-02T20:00"))
    assertEquals(8_000L, walked(500, until = "2026-05-02T21:00"))
    walked(0, until = "2026-05-02T22:00")
    assertEquals(7_333L, walked(24_000, until = "2026-05-05T22:00"))
    phone.restart("2026-05-06T08:00:00+08:00")
    assertEquals(4_000L, walked(4_000, until = "2026-05-06T20:00"))
    phone.restart("2026-05-06T12:00:00+08:00")
    assertEquals(4_000L, walked(8_000, until = "2026-05-07T12:00"))
  }
}
