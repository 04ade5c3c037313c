import java.io.File
import java.lang.reflect.InvocationTargetException
import kotlin.system.exitProcess
import kotlin.test.Test

/** Runs each test in an object of its own, as JUnit does in a build with the Android SDK. */
fun main(args: Array<String>) {
  val folder = File(args.single())
  val tests = folder.walk()
    .filter { it.name.endsWith("Test.class") }
    .map { Class.forName(it.relativeTo(folder).path.removeSuffix(".class").replace(File.separatorChar, '.')) }
    .flatMap { suite -> suite.methods.filter { it.isAnnotationPresent(Test::class.java) } }
    .toList()
  val failures = tests.mapNotNull { test ->
    try {
      test.invoke(test.declaringClass.getDeclaredConstructor().newInstance())
      null
    } catch (failure: InvocationTargetException) {
      test to failure.targetException
    }
  }
  for ((test, failure) in failures) {
    println("✕ ${test.declaringClass.simpleName}: ${test.name}")
    println(failure.stackTraceToString().lines().take(12).joinToString("\n"))
  }
  println("${tests.size - failures.size} passed, ${failures.size} failed")
  if (failures.isNotEmpty() || tests.isEmpty()) exitProcess(1)
}
