package expo.modules.kotlin.functions

import expo.modules.kotlin.AppContext
import expo.modules.kotlin.Promise
import expo.modules.kotlin.jni.decorators.JSDecoratorsBridgingObject
import expo.modules.kotlin.types.AnyType
import expo.modules.kotlin.types.ReturnType
import kotlinx.coroutines.CoroutineScope

enum class Queues { MAIN, DEFAULT }

open class AnyFunction {
  fun attachToJSObject(appContext: AppContext, jsObject: JSDecoratorsBridgingObject, moduleName: String) = Unit
}

open class BaseAsyncFunctionComponent : AnyFunction() {
  fun runOnQueue(queue: Queues) = this
}

open class AsyncFunctionComponent : BaseAsyncFunctionComponent()

class SyncFunctionComponent(
  name: String,
  argTypes: Array<AnyType>,
  returnType: ReturnType,
  body: (args: Array<out Any?>) -> Any?
) : AnyFunction()

class SuspendFunctionComponent(
  name: String,
  desiredArgsTypes: Array<AnyType>,
  body: suspend CoroutineScope.(args: Array<out Any?>) -> Any?
) : BaseAsyncFunctionComponent()

class AsyncFunctionWithPromiseComponent(
  name: String,
  desiredArgsTypes: Array<AnyType>,
  body: (args: Array<out Any?>, promise: Promise) -> Unit
) : AsyncFunctionComponent()

fun createAsyncFunctionComponent(
  name: String,
  desiredArgsTypes: Array<AnyType>,
  body: (args: Array<out Any?>) -> Any?
) = AsyncFunctionComponent()
