package app.muhe.steps

import app.muhe.steps.Access.ABSENT
import app.muhe.steps.Access.ALLOWED
import app.muhe.steps.Access.BLOCKED
import app.muhe.steps.Access.NEVER_ASKED
import app.muhe.steps.Access.REFUSED
import java.time.Instant
import kotlin.test.Test
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import kotlinx.coroutines.CoroutineStart
import kotlinx.coroutines.async
import kotlinx.coroutines.runBlocking
import kotlinx.coroutines.yield

private const val TODAY = "2026-05-01"

class SystemStepsTest {
  private val phone = FakePhone("${TODAY}T08:00:00+08:00")
  private val health = phone.health
  private val sensor = phone.sensor
  private var steps = SystemSteps(health, sensor, phone, phone.memory)

  private fun phoneWith(healthAccess: Access, counterAccess: Access) {
    health.access = healthAccess
    sensor.access = counterAccess
  }

  /** Steps and source of a sample, or the code of the failure. */
  private fun result(read: suspend SystemSteps.() -> StepSample) = runBlocking {
    try {
      steps.read().run { "$steps $source${if (canTryCounter) " or the counter" else ""}" }
    } catch (failure: StepFailure) {
      failure.code
    }
  }

  private fun today() = result { readToday(TODAY) }

  @Test
  fun `the status says what the user can do`() = runBlocking {
    val cases = mapOf(
      (ALLOWED to ABSENT) to "ready",
      (ABSENT to ALLOWED) to "ready",
      (NEVER_ASKED to ALLOWED) to "permission-required",
      (REFUSED to NEVER_ASKED) to "permission-required",
      (ABSENT to NEVER_ASKED) to "permission-required",
      (ABSENT to REFUSED) to "counter-permission-required",
      (BLOCKED to ALLOWED) to "counter-permission-required",
      (BLOCKED to NEVER_ASKED) to "counter-permission-required",
      (BLOCKED to ABSENT) to "permission-denied",
      (ABSENT to BLOCKED) to "permission-denied",
      (ABSENT to ABSENT) to "unavailable",
    )
    for ((phone, status) in cases) {
      phoneWith(phone.first, phone.second)
      assertEquals(status, steps.status(), "$phone")
    }
    health.isInstallable = true
    assertEquals("provider-required", steps.status())
  }

  @Test
  fun `health records are read for the Beijing day until now`() {
    phoneWith(ALLOWED, ABSENT)
    lateinit var period: Pair<Instant, Instant>
    health.read = { start, end ->
      period = start to end
      4_321
    }
    assertEquals("4321 ANDROID_HEALTH", today())
    assertEquals(Instant.parse("2026-04-30T16:00:00Z") to Instant.parse("2026-05-01T00:00:00Z"), period)
  }

  @Test
  fun `empty health records point to the counter while it can still be had`() {
    val results = listOf(ALLOWED, NEVER_ASKED, REFUSED, BLOCKED, ABSENT).map {
      phoneWith(ALLOWED, it)
      today()
    }
    val option = "0 ANDROID_HEALTH or the counter"
    assertEquals(listOf(option, option, option, "ERR_STEPS_NO_DATA", "ERR_STEPS_NO_DATA"), results)
  }

  @Test
  fun `health records that fail, hang or are withdrawn hold nobody up`() {
    val failures = listOf<Pair<String, suspend () -> Long>>(
      "ERR_STEPS_READ" to { error("The provider has crashed") },
      "ERR_STEPS_PERMISSION" to { throw SecurityException() },
    )
    phoneWith(ALLOWED, BLOCKED)
    for ((code, read) in failures) {
      health.read = { _, _ -> read() }
      assertEquals(code, today())
    }
    health.read = { _, _ -> error("The provider has crashed") }
    sensor.access = NEVER_ASKED
    assertEquals("ERR_STEPS_COUNTER_OPTION", today())
    sensor.access = BLOCKED
    health.read = { _, _ -> Thread.sleep(400).let { 9 } }
    steps = SystemSteps(health, sensor, phone, phone.memory, readLimitMs = 50)
    assertEquals("ERR_STEPS_READ", today())
  }

  @Test
  fun `a missing permission is told by its source`() {
    val results = listOf(REFUSED to ALLOWED, ABSENT to REFUSED, ABSENT to ABSENT).map { (health, counter) ->
      phoneWith(health, counter)
      today()
    }
    assertEquals(listOf("ERR_STEPS_PERMISSION", "ERR_STEPS_SENSOR_PERMISSION", "ERR_STEPS_UNAVAILABLE"), results)
  }

  @Test
  fun `of health records and the counter that the user has chosen, the one that saw more steps counts`() = runBlocking {
    phoneWith(ALLOWED, NEVER_ASKED)
    sensor.answer = ALLOWED
    sensor.value = 100
    assertEquals("ready", steps.requestAccess(automatic = false, wantsCounter = true))
    assertEquals("ERR_STEPS_SENSOR_BASELINE", today())
    sensor.value = 150
    assertEquals("50 ANDROID_SENSOR", today())
    health.read = { _, _ -> 30 }
    assertEquals("50 ANDROID_SENSOR", today())
    health.read = { _, _ -> 60 }
    assertEquals("60 ANDROID_HEALTH", today())
    assertEquals("50 ANDROID_SENSOR", result { readCounter(TODAY) })
  }

  @Test
  fun `by itself the app asks only once, and only for what this phone has`() = runBlocking {
    phoneWith(ABSENT, NEVER_ASKED)
    sensor.answer = REFUSED
    repeat(2) {
      assertEquals("counter-permission-required", steps.requestAccess(automatic = true, wantsCounter = false))
    }
    assertEquals(1, sensor.questions)
    steps.requestAccess(automatic = false, wantsCounter = true)
    assertEquals(2, sensor.questions)
    assertEquals(0, health.questions)
  }

  @Test
  fun `a question ends with its window, and until then no other is asked`() = runBlocking {
    phoneWith(NEVER_ASKED, ABSENT)
    val question = async(start = CoroutineStart.UNDISPATCHED) {
      steps.requestAccess(automatic = false, wantsCounter = false)
    }
    while (health.questions == 0) yield()
    val second = assertFailsWith<StepFailure> { steps.requestAccess(automatic = false, wantsCounter = false) }
    assertEquals("ERR_STEPS_BUSY", second.code)
    steps.windowClosed()
    assertEquals("permission-required", question.await())
    assertEquals("permission-required", steps.requestAccess(automatic = true, wantsCounter = true))
  }

  @Test
  fun `steps of another day, or from around midnight, are refused`() {
    phoneWith(ALLOWED, ABSENT)
    assertEquals("ERR_STEPS_DATE", result { readToday("2026-04-30") })
    health.read = { _, _ ->
      phone.waitUntil("2026-05-02T00:00:01+08:00")
      12
    }
    assertEquals("ERR_STEPS_DATE", today())
  }
}
