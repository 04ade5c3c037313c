package app.muhe.steps

import java.time.Instant

enum class Access {
  /** This phone has no such source. */
  ABSENT,
  NEVER_ASKED,
  REFUSED,

  /** The system shows its window no more: only its settings can allow it. */
  BLOCKED,
  ALLOWED,
}

/** What stands between the app and one of the phone's two sources of steps. */
interface StepPermission {
  suspend fun access(): Access

  /** Shows the system's window, and tells when it was answered: never, when the screen beneath was closed. */
  fun ask(whenAnswered: () -> Unit)
}

/** The records that the phone's health apps share: another app's, which may fail or never answer. */
interface HealthRecords : StepPermission {
  /** The user could get them, or a version of them that works. */
  val isInstallable: Boolean

  suspend fun stepsBetween(start: Instant, end: Instant): Long
}

/** The sensor that counts steps since the phone's start. */
interface CounterSensor : StepPermission {
  /** Tells the newest value and each later one. Called again, it tells the newest once more. */
  fun listen(tell: (Long) -> Unit)
}

/** Time as the phone knows it. */
interface PhoneTime {
  fun now(): Instant

  fun sinceStartMs(): Long

  /** Another one after each start of the phone. */
  val startNumber: Int
}
