package expo.modules.kotlin

import android.app.Activity
import android.content.Context
import expo.modules.interfaces.permissions.Permissions
import expo.modules.kotlin.events.EventEmitter
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.runtime.Runtime
import kotlinx.coroutines.CoroutineScope

abstract class AppContext {
  abstract val runtime: Runtime
  abstract val registry: Any
  abstract val reactContext: Context?
  abstract val permissions: Permissions?
  abstract val currentActivity: Activity?
  abstract val throwingActivity: Activity
  abstract val mainQueue: CoroutineScope
  abstract val modulesQueue: CoroutineScope
  abstract val backgroundCoroutineScope: CoroutineScope

  abstract fun eventEmitter(module: Module): EventEmitter?
}
