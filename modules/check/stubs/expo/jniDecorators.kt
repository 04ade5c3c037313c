package expo.modules.kotlin.jni.decorators

class JSDecoratorsBridgingObject(deallocator: Any) {
  fun registerConstants(constants: Any) = Unit
}
