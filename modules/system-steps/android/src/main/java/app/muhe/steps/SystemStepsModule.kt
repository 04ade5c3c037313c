package app.muhe.steps

import android.content.Context
import android.os.Build
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import kotlinx.coroutines.launch

private val hasSystemHealth = Build.VERSION.SDK_INT >= Build.VERSION_CODES.UPSIDE_DOWN_CAKE

class SystemStepsModule : Module() {
  private val context: Context by lazy { checkNotNull(appContext.reactContext).applicationContext }
  private val memory by lazy { StepMemory(File(context.noBackupFilesDir, "steps.properties")) }
  private val healthApp by lazy { HealthAppPermission(context, memory) }
  private val settings = StepSettings { appContext.throwingActivity }

  private val steps by lazy {
    val healthPermission = if (hasSystemHealth) SystemPermission(appContext, READ_STEPS) else healthApp
    val counterPermission = SystemPermission(appContext, "android.permission.ACTIVITY_RECOGNITION")
    val sensor = PhoneCounterSensor(context, counterPermission)
    SystemSteps(HealthConnect(context, healthPermission), sensor, AndroidTime(context), memory)
  }

  override fun definition() = ModuleDefinition {
    Name("SystemSteps")

    AsyncFunction("getStatus") Coroutine { -> steps.status() }

    AsyncFunction("requestAccess") Coroutine { automatic: Boolean, counter: Boolean ->
      steps.requestAccess(automatic, counter)
    }

    AsyncFunction("openPermissionSettings") Coroutine { counter: Boolean ->
      if (counter || steps.isHealthAbsent()) settings.openApp() else settings.openHealth()
    }

    AsyncFunction("readTodayIfAuthorized") Coroutine { date: String -> steps.readToday(date).toMap() }

    AsyncFunction("readCounterIfAuthorized") Coroutine { date: String -> steps.readCounter(date).toMap() }

    RegisterActivityContracts {
      // Where the system keeps the permission, this window would never answer.
      if (!hasSystemHealth) healthApp.window = registerForActivityResult(HealthAppPermission.Window)
    }

    OnActivityEntersForeground {
      appContext.backgroundCoroutineScope.launch {
        steps.run {
          // Behind the window's own answer, which the main thread may still be bringing.
          appContext.mainQueue.launch { windowClosed() }
          resume()
        }
      }
    }

    OnActivityDestroys { steps.windowClosed() }
  }
}
