package expo.modules.kotlin.classcomponent

import expo.modules.kotlin.AppContext
import expo.modules.kotlin.types.AnyType
import expo.modules.kotlin.types.TypeConverterProvider
import kotlin.reflect.KClass

class ClassDefinitionData

class ClassComponentBuilder<T : Any>(
  appContext: AppContext,
  name: String,
  ownerClass: KClass<T>,
  ownerType: AnyType,
  converters: TypeConverterProvider?
) {
  fun buildClass() = ClassDefinitionData()
}
