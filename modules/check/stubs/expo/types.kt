package expo.modules.kotlin.types

class AnyType

class ReturnType

interface TypeConverterProvider

fun TypeConverterProvider.mergeWithDefault() = this

inline fun <reified T> toAnyType(converterProvider: TypeConverterProvider? = null) = AnyType()

inline fun <reified T> toReturnType() = ReturnType()
