package app.muhe.steps

import android.content.Context
import androidx.health.connect.client.HealthConnectClient
import androidx.health.connect.client.records.StepsRecord
import androidx.health.connect.client.request.AggregateRequest
import androidx.health.connect.client.time.TimeRangeFilter
import java.time.Instant

const val READ_STEPS = "android.permission.health.READ_STEPS"

class HealthConnect(private val context: Context, private val permission: StepPermission) : HealthRecords {
  private val presence get() = HealthConnectClient.getSdkStatus(context)

  override val isInstallable get() = presence == HealthConnectClient.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED

  override suspend fun access() =
    if (presence == HealthConnectClient.SDK_AVAILABLE) permission.access() else Access.ABSENT

  override fun ask(whenAnswered: () -> Unit) = permission.ask(whenAnswered)

  /** The total counts a step once, however many apps have written it down. */
  override suspend fun stepsBetween(start: Instant, end: Instant): Long {
    val request = AggregateRequest(setOf(StepsRecord.COUNT_TOTAL), TimeRangeFilter.between(start, end))
    return HealthConnectClient.getOrCreate(context).aggregate(request)[StepsRecord.COUNT_TOTAL] ?: 0
  }
}
