package expo.modules.kotlin.runtime

abstract class Runtime {
  abstract val deallocator: Any
}
