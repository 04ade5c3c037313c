package app.muhe.steps

import android.app.Activity
import android.content.ActivityNotFoundException
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.provider.Settings
import androidx.health.connect.client.HealthConnectClient

/** Opens the place where the user allows what the system no longer asks for. */
class StepSettings(private val activity: () -> Activity) {
  fun openHealth() {
    val screen = activity()
    val permissions = if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.UPSIDE_DOWN_CAKE) {
      Intent("android.health.connect.action.MANAGE_HEALTH_PERMISSIONS")
        .putExtra(Intent.EXTRA_PACKAGE_NAME, screen.packageName)
    } else {
      Intent(HealthConnectClient.ACTION_HEALTH_CONNECT_SETTINGS)
    }
    try {
      screen.startActivity(permissions)
    } catch (_: ActivityNotFoundException) {
      openApp()
    } catch (_: SecurityException) {
      openApp()
    }
  }

  fun openApp() {
    val screen = activity()
    val page = Uri.fromParts("package", screen.packageName, null)
    screen.startActivity(Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, page))
  }
}
