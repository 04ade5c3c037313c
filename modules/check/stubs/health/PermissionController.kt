package androidx.health.connect.client

import androidx.activity.result.contract.ActivityResultContract

interface PermissionController {
  suspend fun getGrantedPermissions(): Set<String>

  companion object {
    fun createRequestPermissionResultContract(): ActivityResultContract<Set<String>, Set<String>> = TODO()
  }
}
