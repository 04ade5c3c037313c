package expo.modules.kotlin.tracing

inline fun <T> trace(name: String, block: () -> T) = block()
