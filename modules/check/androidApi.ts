/*
 * Turns TypeScript declarations of Android classes into Java stubs that can be compiled against.
 * The declarations are read line by line into a tree of classes, whose members are translated to
 * Java text on the way; printing then only joins the pieces, with inner classes inside their outer
 * one. Constants are kept whatever their API level, but other fields and methods only up to the
 * oldest supported one. Running it deletes and rebuilds the target folder.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Whatever an older phone lacks cannot be called; its constants are only texts and numbers. */
const OLDEST_ANDROID = 26

/** The declarations know one kind of number, which nearly always is a Java int. */
const otherNumbers: Record<string, string> = {
  'android.hardware.SensorEvent.values': 'float',
  'android.os.SystemClock.elapsedRealtime': 'long',
  'androidx.core.content.pm.PackageInfoCompat.getLongVersionCode': 'long',
}

interface JavaClass {
  path: string
  since: number
  isInterface: boolean
  /** Abstract or not, name, superclass and interfaces, as declared. */
  parts: string[]
  /** By name and arguments: overloads that differ in nothing but null are one. */
  members: Map<string, string>
  nested: JavaClass[]
}

const javaType = (type: string, number = 'int') => {
  let java = type.replace(/\/\*.*?\*\//g, '').replaceAll('globalAndroid.', 'android.')
  // One pass unwraps only the outer of two nested arrays, so it repeats until nothing changes:
  // `androidNative.Array<androidNative.Array<number>>` becomes `androidNative.Array<number>[]`,
  // then `number[][]`.
  for (let before = ''; before !== java;) {
    before = java
    java = java.replace(/androidNative\.Array<([^<>]*(?:<[^<>]*>)?)>/, '$1[]')
  }
  // Type arguments come first, because Java allows no primitives there: `List<number>` becomes
  // `List<Integer>`, while a plain `number` becomes the primitive passed in. Arrays are left out
  // of that step, as `int[]` is a valid argument.
  return java
    .replace(/(?<=[<,])any(?!\[)/g, '?')
    .replace(/(?<=[<,])number(?!\[)/g, 'Integer')
    .replace(/(?<=[<,])boolean(?!\[)/g, 'Boolean')
    .replace(/\bany\b/g, 'Object')
    .replace(/\bstring\b/g, 'String')
    .replace(/\bnumber\b/g, number)
    .replace(/(.*) \| null$/, '@org.jetbrains.annotations.Nullable $1')
}

const constantType = (value: string) =>
  value.startsWith('"') ? 'String' : Math.abs(Number(value)) < 2 ** 31 ? 'int' : 'long'

const addField = ({ path, members }: JavaClass, modifiers: string, name: string, type: string, isCallable: boolean) => {
  // A constant's declared type is its value, such as `: 4`. It is kept even from newer API levels,
  // since Java compiles such values into the calling code.
  const isConstant = /^("|-?\d)/.test(type)
  if (isConstant) members.set(name, `public static final ${constantType(type)} ${name} = ${type};`)
  else if (isCallable && name !== 'class') {
    members.set(name, `public ${modifiers}${javaType(type, otherNumbers[`${path}.${name}`])} ${name};`)
  }
}

const addMethod = ({ path, isInterface, members }: JavaClass, modifiers: string, name: string, rest: string) => {
  const [, list = '', result = 'void'] = /^\((.*)\)(?:: (.+))?$/.exec(rest) ?? []
  // A parameter ends only where a comma is followed by another name and colon, so `a: Map<K, V>,
  // b: string` gives two types and not three.
  const types = Array.from(list.matchAll(/\w+: (.+?)(?=, \w+: |$)/g), ([, type = '']) => javaType(type))
  // The key leaves out the Nullable annotation, so overloads taking `string` and `string | null`
  // meet under one key. Java could not declare both.
  const signature = `${name}(${types.join().replace(/@\S+ /g, '')})`
  // A version that carries an annotation stays; one without is replaced by the later overload.
  if (members.get(signature)?.includes('@')) return
  const args = types.map((type, index) => `${type} p${index}`).join(', ')
  if (name !== 'constructor') {
    // A native method needs no body.
    const kind = isInterface ? modifiers : `native ${modifiers}`
    members.set(signature, `public ${kind}${javaType(result, otherNumbers[`${path}.${name}`])} ${name}(${args});`)
  } else if (!isInterface) members.set(signature, `public ${path.replace(/.*\./, '')}(${args}) {}`)
}

const addMember = (owner: JavaClass, line: string, since: number) => {
  // The separator tells the two kinds apart: a colon for a field, nothing for a method, whose
  // parenthesis stays in `rest`. A line that does not match leaves the name empty and is ignored.
  const [, modifiers = '', name = '', separator = '', rest = ''] =
    /^public ((?:static |abstract )*)(\w+)(: |(?=\())(.+);$/.exec(line) ?? []
  // A member without a level of its own has 0 and takes that of its class: in a class since 28, it
  // counts as 28 and is left out.
  const isCallable = Math.max(since, owner.since) <= OLDEST_ANDROID
  // Java forbids a method that is both abstract and native, so the word is dropped.
  const kind = modifiers.replace('abstract ', '')
  if (separator) addField(owner, kind, name, rest, isCallable)
  else if (name && isCallable) addMethod(owner, kind, name, rest)
}

/** The declarations are made by a machine: one thing on each line. */
const readClasses = (declarations: string) => {
  const classes = new Map<string, JavaClass>()
  const outermost: JavaClass[] = []
  const scope: string[] = []
  // Holds the level from the last comment until the next class or member uses it and sets it back
  // to 0.
  let since = 0
  let inImplementation = false
  for (const line of declarations.split('\n').map(text => text.trim())) {
    const path = scope.join('.')
    // Classes stay in the map after their block has closed. A later module with the same path
    // therefore finds its class here, and the classes inside it become nested ones.
    const owner = classes.get(path)
    const version = /@since (\d+)/.exec(line)?.[1]
    const [, abstract = '', name = '', generics = '', above = '', interfaces = ''] =
      /^export (abstract )?class (\w+)(<.*?>)? +extends (.+?)(?: implements (.+))? \{$/.exec(line) ?? []
    if (version) since = Number(version)
    else if (inImplementation) inImplementation = line !== '});'
    else if (line === '}') scope.pop()
    else if (name) {
      const parts = [abstract, `${name}${generics}`, above, interfaces]
      const made = { path: `${path}.${name}`, since, isInterface: false, parts, members: new Map(), nested: [] }
      classes.set(made.path, made)
      ;(owner?.nested ?? outermost).push(made)
      scope.push(name)
      since = 0
    } else if (/ (module|class) /.test(line)) scope.push(/module (\w+)/.exec(line)?.[1] ?? '?')
    else if (owner && line.startsWith('public constructor(implementation: {')) {
      // A constructor that takes an implementation marks an interface. The lines of its argument
      // are skipped up to the closing `});`.
      owner.isInterface = true
      inImplementation = true
    } else if (owner && line.startsWith('public ')) {
      addMember(owner, line, since)
      since = 0
    }
  }
  return outermost
}

const printClass = ({ isInterface, parts, members, nested }: JavaClass, modifiers = ''): string => {
  const [abstract = '', name = '', above = '', interfaces = ''] = parts
  // Supertypes lose their type arguments: `Comparable<any>` would become `Comparable<?>`, and Java
  // allows no wildcard there.
  const supertypes = (list: string) => javaType(list).replace(/<[^ ]*>/g, '')
  const implemented = interfaces && `${isInterface ? 'extends' : 'implements'} ${supertypes(interfaces)}`
  const head = isInterface
    ? `interface ${name} ${implemented}`
    : `${abstract}class ${name} extends ${supertypes(above)} ${implemented}`
  const body = [...members.values(), ...nested.map(inner => printClass(inner, 'static '))]
  return `public ${modifiers}${head} {\n${body.join('\n')}\n}`
}

/** Java files for the declared classes of Android: enough to compile against without an Android SDK. */
const writeAndroidApi = (folder: string) => {
  rmSync(folder, { recursive: true, force: true })
  for (const file of ['android-platform-37', 'androidx-32']) {
    const declarations = readFileSync(`node_modules/@nativescript/types-android/lib/android/${file}.d.ts`, 'utf8')
    for (const made of readClasses(declarations)) {
      // The greedy match splits at the last dot, so everything before the class name is the
      // package. Classes outside the android and androidx packages get no file.
      const [, packageName = '', name = ''] = /^(android.*)\.(\w+)$/.exec(made.path) ?? []
      if (!name) continue
      const target = join(folder, ...packageName.split('.'))
      mkdirSync(target, { recursive: true })
      writeFileSync(join(target, `${name}.java`), `package ${packageName};\n${printClass(made)}\n`)
    }
  }
}

writeAndroidApi(process.argv[2] ?? '.cache/native-modules/android')
