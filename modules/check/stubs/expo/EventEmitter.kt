package expo.modules.kotlin.events

import android.os.Bundle

interface EventEmitter {
  fun emit(name: String, body: Bundle?)

  fun emit(name: String, body: Map<*, *>?)
}
