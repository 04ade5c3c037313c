package app.muhe.steps

import android.content.Context
import android.content.Intent
import androidx.health.connect.client.HealthConnectClient
import androidx.health.connect.client.PermissionController
import expo.modules.kotlin.activityresult.AppContextActivityResultContract
import expo.modules.kotlin.activityresult.AppContextActivityResultLauncher

/** The app's window is shown twice at most. */
private const val MOST_REFUSALS = 2

/** Before Android 14 the Health Connect app keeps the permission, and shows a window of its own. */
class HealthAppPermission(private val context: Context, private val memory: StepMemory) : StepPermission {
  lateinit var window: AppContextActivityResultLauncher<String, Boolean>

  override suspend fun access(): Access {
    val granted = HealthConnectClient.getOrCreate(context).permissionController.getGrantedPermissions()
    if (READ_STEPS in granted) memory.healthRefusals = 0
    return when {
      READ_STEPS in granted -> Access.ALLOWED
      memory.healthRefusals == 0 -> Access.NEVER_ASKED
      memory.healthRefusals < MOST_REFUSALS -> Access.REFUSED
      else -> Access.BLOCKED
    }
  }

  override fun ask(whenAnswered: () -> Unit) {
    window.launch(READ_STEPS) { isAllowed ->
      if (!isAllowed) memory.healthRefusals += 1
      whenAnswered()
    }
  }

  object Window : AppContextActivityResultContract<String, Boolean> {
    private val contract = PermissionController.createRequestPermissionResultContract()

    override fun createIntent(context: Context, input: String): Intent = contract.createIntent(context, setOf(input))

    override fun parseResult(input: String, resultCode: Int, intent: Intent?) =
      input in contract.parseResult(resultCode, intent)
  }
}
