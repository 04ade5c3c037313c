package expo.modules.kotlin.jni

import expo.modules.kotlin.jni.decorators.JSDecoratorsBridgingObject

class JavaScriptModuleObject(deallocator: Any, name: String) {
  fun decorate(decorator: JSDecoratorsBridgingObject) = Unit
}
