package app.muhe.installer

import java.io.File
import java.nio.file.Files
import kotlin.test.Test
import kotlin.test.assertContains
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith

private const val SHA = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"

class PackageCheckTest {
  private val folder = Files.createTempDirectory("native-updates").toFile()
  private val file = packageIn(folder)
  private val installed = PackageFacts("app.muhe", 10, setOf("our key"))
  private var found: PackageFacts? = installed.copy(versionCode = 11)

  private fun packageIn(folder: File): File {
    folder.deleteOnExit()
    return File(folder, "app-11.apk").apply {
      writeText("abc")
      deleteOnExit()
    }
  }

  private fun verify(file: File = this.file, sha256: String = SHA, size: String = "3") =
    PackageCheck(folder, installed) { found }.verify(file.toURI().toString(), sha256, "11", size)

  @Test
  fun `lets the announced package through`() = assertEquals(file.canonicalFile, verify())

  @Test
  fun `refuses every other file`() {
    val elsewhere = packageIn(File(folder, "deeper").apply { mkdir() })
    val refusals = listOf<Pair<String, () -> Unit>>(
      "does not lie in" to { verify(elsewhere) },
      "does not lie in" to { verify(File(folder, "../app-11.apk")) },
      "3 bytes, not 4" to { verify(size = "4") },
      "3 bytes, not 3.0" to { verify(size = "3.0") },
      "the digest" to { verify(sha256 = SHA.reversed()) },
      "no signed package" to { found = null; verify() },
      "is app.other" to { found = installed.copy(name = "app.other", versionCode = 11); verify() },
      "the version 10, not 11" to { found = installed; verify() },
      "somebody else" to { found = installed.copy(versionCode = 11, signers = setOf("our key", "another")); verify() },
      "somebody else" to { found = installed.copy(versionCode = 11, signers = emptySet()); verify() },
    )
    for ((reason, attempt) in refusals) {
      assertContains(assertFailsWith<IllegalArgumentException> { attempt() }.message.orEmpty(), reason)
    }
  }
}
