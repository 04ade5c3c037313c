package app.muhe.steps

import expo.modules.interfaces.permissions.PermissionsResponse
import expo.modules.interfaces.permissions.PermissionsStatus
import expo.modules.kotlin.AppContext

/** A permission that the system itself asks for. */
class SystemPermission(private val appContext: AppContext, private val name: String) : StepPermission {
  override suspend fun access(): Access {
    var access = Access.ABSENT
    appContext.permissions?.getPermissions({ answers -> access = accessOf(answers.getValue(name)) }, name)
    return access
  }

  override fun ask(whenAnswered: () -> Unit) {
    val permissions = checkNotNull(appContext.permissions) { "The app cannot ask for permissions" }
    permissions.askForPermissions({ whenAnswered() }, name)
  }

  private fun accessOf(answer: PermissionsResponse) = when {
    answer.status == PermissionsStatus.GRANTED -> Access.ALLOWED
    answer.status == PermissionsStatus.UNDETERMINED -> Access.NEVER_ASKED
    answer.canAskAgain -> Access.REFUSED
    else -> Access.BLOCKED
  }
}
