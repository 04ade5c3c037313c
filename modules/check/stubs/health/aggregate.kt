package androidx.health.connect.client.aggregate

class AggregateMetric<T : Any>

class AggregationResult {
  operator fun <T : Any> get(metric: AggregateMetric<T>): T? = TODO()
}
