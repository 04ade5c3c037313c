package app.muhe.steps

import java.io.File
import java.io.IOException
import java.util.Properties

/** What must outlive the app's process, in a small file. An unreadable file is an empty one. */
class StepMemory(private val file: File) {
  private val values = Properties()

  init {
    try {
      file.inputStream().use(values::load)
    } catch (_: IOException) {
      // The first start has no file yet.
    } catch (_: IllegalArgumentException) {
      values.clear()
    }
  }

  /** The user has turned the phone's own counter on. */
  var isCounterChosen: Boolean
    get() = values.getProperty("counterChosen").toBoolean()
    set(value) = keep("counterChosen", value.toString())

  /** How often the window of the health records was closed without a yes. */
  var healthRefusals: Int
    get() = values.getProperty("healthRefusals")?.toIntOrNull() ?: 0
    set(value) = keep("healthRefusals", value.toString())

  var count: StepCount?
    get() = values.getProperty("count")?.let(StepCount::parse)
    set(value) = keep("count", value.toString())

  @Synchronized
  private fun keep(name: String, value: String) {
    if (values.getProperty(name) == value) return
    values.setProperty(name, value)
    val next = File("${file.path}.next")
    try {
      next.outputStream().use { values.store(it, null) }
      // A process that ends while it writes leaves the old file whole.
      next.renameTo(file)
    } catch (_: IOException) {
      // On a full phone the values live as long as the process.
    }
  }
}
