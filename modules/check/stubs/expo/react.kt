package com.facebook.react.bridge

enum class ReadableType

object Arguments {
  fun makeNativeMap(values: Map<String, Any?>): Any = values
}
