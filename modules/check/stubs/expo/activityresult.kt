package expo.modules.kotlin.activityresult

import java.io.Serializable

interface AppContextActivityResultCaller {
  suspend fun <I : Serializable, O> registerForActivityResult(
    contract: AppContextActivityResultContract<I, O>
  ): AppContextActivityResultLauncher<I, O>
}
