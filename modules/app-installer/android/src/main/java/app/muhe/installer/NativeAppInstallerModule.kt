package app.muhe.installer

import android.content.Context
import android.content.Intent
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import android.net.Uri
import android.provider.Settings
import androidx.core.content.FileProvider
import androidx.core.content.pm.PackageInfoCompat
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.withContext

private const val PACKAGE_TYPE = "application/vnd.android.package-archive"

class NativeAppInstallerModule : Module() {
  private val context: Context get() = checkNotNull(appContext.reactContext).applicationContext

  override fun definition() = ModuleDefinition {
    Name("NativeAppInstaller")

    AsyncFunction("canRequestPackageInstalls") Coroutine { -> context.packageManager.canRequestPackageInstalls() }

    AsyncFunction("openInstallPermissionSettings") Coroutine { ->
      val app = Uri.fromParts("package", context.packageName, null)
      appContext.throwingActivity.startActivity(Intent(Settings.ACTION_MANAGE_UNKNOWN_APP_SOURCES, app))
    }

    AsyncFunction("verifyApk") Coroutine { fileUri: String, sha256: String, versionCode: String, size: String ->
      verify(fileUri, sha256, versionCode, size)
      Unit
    }

    AsyncFunction("installVerifiedApk") Coroutine { fileUri: String, sha256: String, versionCode: String, size: String ->
      // The file may have changed while the user was away, allowing the installation.
      openInstaller(verify(fileUri, sha256, versionCode, size))
    }
  }

  /** Reads the whole file, which the queue of the app's other modules must not wait for. */
  private suspend fun verify(fileUri: String, sha256: String, versionCode: String, size: String) =
    withContext(Dispatchers.IO) {
      val packages = context.packageManager
      // The newer kind of signature stays empty for a package file before Android 14.
      @Suppress("DEPRECATION")
      val signatures = PackageManager.GET_SIGNATURES
      val installed = factsOf(packages.getPackageInfo(context.packageName, signatures))
      PackageCheck(File(context.cacheDir, "native-updates"), installed) {
        packages.getPackageArchiveInfo(it.path, signatures)?.let(::factsOf)
      }.verify(fileUri, sha256, versionCode, size)
    }

  private fun factsOf(info: PackageInfo): PackageFacts {
    @Suppress("DEPRECATION")
    val signers = info.signatures.orEmpty().map { it.toCharsString() }.toSet()
    return PackageFacts(info.packageName, PackageInfoCompat.getLongVersionCode(info), signers)
  }

  private fun openInstaller(file: File) {
    // The provider that comes with the file system package covers the cache directory.
    val address = FileProvider.getUriForFile(context, "${context.packageName}.FileSystemFileProvider", file)
    val install = Intent(Intent.ACTION_VIEW)
      .setDataAndType(address, PACKAGE_TYPE)
      .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
    appContext.throwingActivity.startActivity(install)
  }
}
