package app.muhe.steps

import android.content.Context
import android.os.SystemClock
import android.provider.Settings
import java.time.Instant

class AndroidTime(context: Context) : PhoneTime {
  override val startNumber = Settings.Global.getInt(context.contentResolver, Settings.Global.BOOT_COUNT, 0)

  override fun now(): Instant = Instant.now()

  override fun sinceStartMs() = SystemClock.elapsedRealtime()
}
