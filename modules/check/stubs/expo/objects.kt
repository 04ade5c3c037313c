package expo.modules.kotlin.objects

import expo.modules.kotlin.AppContext
import expo.modules.kotlin.jni.decorators.JSDecoratorsBridgingObject

class PropertyComponent {
  fun attachToJSObject(appContext: AppContext, jsObject: JSDecoratorsBridgingObject) = Unit
}

class PropertyComponentBuilder(name: String) {
  inline fun <reified T> get(crossinline body: () -> T) = this

  fun build() = PropertyComponent()
}

class ConstantComponent {
  fun attachToJSObject(jsObject: JSDecoratorsBridgingObject) = Unit
}

class ConstantComponentBuilder(name: String) {
  inline fun <reified T> get(crossinline body: () -> T) = this

  fun build() = ConstantComponent()
}
