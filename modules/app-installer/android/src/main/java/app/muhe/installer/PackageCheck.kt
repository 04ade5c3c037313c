package app.muhe.installer

import java.io.File
import java.net.URI
import java.security.MessageDigest

/** What a package says of itself. */
data class PackageFacts(val name: String, val versionCode: Long, val signers: Set<String>)

/** Lets through only the package that the service has announced, made by whoever made the installed app. */
class PackageCheck(
  private val folder: File,
  private val installed: PackageFacts,
  /** Null for a file that is no package, or whose signature is broken. */
  private val readPackage: (File) -> PackageFacts?,
) {
  /** Returns the file, or fails with what is wrong about it. */
  fun verify(fileUri: String, sha256: String, versionCode: String, size: String): File {
    val file = File(URI(fileUri)).canonicalFile
    require(file.parentFile == folder.canonicalFile) { "$file does not lie in $folder" }
    require(file.length() == size.toLongOrNull()) { "The package has ${file.length()} bytes, not $size" }
    val digest = sha256Of(file)
    require(digest == sha256) { "The package has the digest $digest, not $sha256" }

    val found = requireNotNull(readPackage(file)) { "The file is no signed package" }
    require(found.name == installed.name) { "The package is ${found.name}, not ${installed.name}" }
    require(found.versionCode == versionCode.toLongOrNull()) {
      "The package has the version ${found.versionCode}, not $versionCode"
    }
    require(found.signers.isNotEmpty() && found.signers == installed.signers) {
      "The package is signed by somebody else"
    }
    return file
  }

  private fun sha256Of(file: File): String {
    val digest = MessageDigest.getInstance("SHA-256")
    file.inputStream().use { stream ->
      val piece = ByteArray(1 shl 16)
      generateSequence { stream.read(piece) }.takeWhile { it >= 0 }.forEach { digest.update(piece, 0, it) }
    }
    return digest.digest().joinToString("") { "%02x".format(it) }
  }
}
