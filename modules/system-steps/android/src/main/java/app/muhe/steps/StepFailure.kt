package app.muhe.steps

import expo.modules.kotlin.exception.CodedException

/** The app has a text for the user for each of these codes. */
class StepFailure(code: String, message: String, cause: Throwable? = null) : CodedException(code, message, cause)
