package androidx.health.connect.client

import android.content.Context
import androidx.health.connect.client.aggregate.AggregationResult
import androidx.health.connect.client.request.AggregateRequest

interface HealthConnectClient {
  val permissionController: PermissionController

  suspend fun aggregate(request: AggregateRequest): AggregationResult

  companion object {
    const val SDK_UNAVAILABLE = 1
    const val SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED = 2
    const val SDK_AVAILABLE = 3
    const val ACTION_HEALTH_CONNECT_SETTINGS = "androidx.health.ACTION_HEALTH_CONNECT_SETTINGS"

    fun getSdkStatus(context: Context): Int = TODO()

    fun getOrCreate(context: Context): HealthConnectClient = TODO()
  }
}
