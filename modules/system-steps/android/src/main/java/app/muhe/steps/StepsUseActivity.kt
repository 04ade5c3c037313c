package app.muhe.steps

import android.app.Activity
import android.content.Intent
import android.net.Uri
import android.os.Bundle

/** Answers the system's question what the app does with the steps: its privacy policy says so. */
class StepsUseActivity : Activity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    startActivity(Intent(Intent.ACTION_VIEW, Uri.parse("muhe://privacy-policy")).setPackage(packageName))
    finish()
  }
}
