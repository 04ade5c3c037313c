package app.muhe.steps

import android.content.Context
import android.hardware.Sensor
import android.hardware.SensorEvent
import android.hardware.SensorEventListener
import android.hardware.SensorManager
import android.os.Build
import android.os.Handler
import android.os.HandlerThread

/** One for the whole process: scripts that start anew bring a new module, and the old one must fall silent. */
private var listener: SensorEventListener? = null

/** Each step is written to a file, which the screen must not wait for. */
private val stepThread by lazy { Handler(HandlerThread("steps").apply { start() }.looper) }

class PhoneCounterSensor(context: Context, private val permission: StepPermission) : CounterSensor {
  private val manager = context.getSystemService(Context.SENSOR_SERVICE) as SensorManager
  private val sensor: Sensor? = manager.getDefaultSensor(Sensor.TYPE_STEP_COUNTER)

  override suspend fun access() = when {
    sensor == null -> Access.ABSENT
    Build.VERSION.SDK_INT < Build.VERSION_CODES.Q -> Access.ALLOWED
    else -> permission.access()
  }

  override fun ask(whenAnswered: () -> Unit) = permission.ask(whenAnswered)

  @Synchronized
  override fun listen(tell: (Long) -> Unit) {
    listener?.let(manager::unregisterListener)
    val next = object : SensorEventListener {
      override fun onSensorChanged(event: SensorEvent) = tell(event.values[0].toLong())

      override fun onAccuracyChanged(sensor: Sensor, accuracy: Int) = Unit
    }
    listener = next
    manager.registerListener(next, sensor, SensorManager.SENSOR_DELAY_NORMAL, stepThread)
  }
}
