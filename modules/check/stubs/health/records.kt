package androidx.health.connect.client.records

import androidx.health.connect.client.aggregate.AggregateMetric

class StepsRecord {
  companion object {
    val COUNT_TOTAL = AggregateMetric<Long>()
  }
}
