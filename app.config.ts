import { copyFileSync, mkdirSync } from 'node:fs'
import { join, relative, resolve } from 'node:path'
import type { ExpoConfig } from 'expo/config'
import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidManifest,
  withAndroidStyles,
  withAppBuildGradle,
  withDangerousMod,
  withMainApplication,
} from 'expo/config-plugins'

const bootstrapUrls = process.env.EXPO_PUBLIC_BOOTSTRAP_URLS ?? ''
// A build whose backend speaks plain http is a test build: it may fetch the captcha page that way too.
const localTestNetwork = bootstrapUrls.includes('http:')

const updatesUrl = process.env.UPDATES_URL
const updatesCertificate = process.env.UPDATES_CERTIFICATE
if (updatesUrl && !updatesCertificate) throw new Error('UPDATES_URL needs UPDATES_CERTIFICATE: updates must be signed')

const releaseVersionCode = process.env.RELEASE_VERSION_CODE
if (releaseVersionCode && (!bootstrapUrls || localTestNetwork)) {
  throw new Error('A release needs EXPO_PUBLIC_BOOTSTRAP_URLS that speak https')
}

/** A release is signed with its own key or not at all; the password stays in the environment of the build. */
const withReleaseKey: ConfigPlugin = config =>
  withAppBuildGradle(config, project => {
    const keystore = releaseVersionCode
      ? `System.getenv('RELEASE_KEYSTORE') ?: 'RELEASE_KEYSTORE is not set'`
      : `'generated without RELEASE_VERSION_CODE'`
    const key = `
        release {
            storeFile file(${keystore})
            storePassword System.getenv('RELEASE_PASSWORD')
            keyAlias System.getenv('RELEASE_KEY_ALIAS')
            keyPassword System.getenv('RELEASE_PASSWORD')
        }`
    const contents = project.modResults.contents
      .replace(/signingConfigs \{/, start => start + key)
      .replace(/( release \{[^}]*signingConfig signingConfigs)\.debug/, '$1.release')
    if (!contents.includes('signingConfig signingConfigs.release')) throw new Error('Nowhere to set the release key')
    project.modResults.contents = contents
    return project
  })

const beforeReactNative =
  (line: string, ...imports: string[]): ConfigPlugin =>
  config =>
    withMainApplication(config, project => {
      const start = 'loadReactNative(this)'
      const { contents } = project.modResults
      if (!contents.includes(start)) throw new Error('Nowhere to prepare the start of React Native')
      const prepared = contents.replace(start, `${line}\n    ${start}`)
      project.modResults.contents = AndroidConfig.CodeMod.addImports(prepared, imports, false)
      return project
    })

/** React Native draws a system face in regular and bold only, but a registered one in every weight. */
const withSystemWeights = beforeReactNative(
  'ReactFontManager.getInstance().addCustomFont("sans-serif", Typeface.create("sans-serif", Typeface.NORMAL))',
  'android.graphics.Typeface',
  'com.facebook.react.common.assets.ReactFontManager',
)

/**
 * Phones send every later call down an open connection, for minutes also when its path is dead. None stays open long, and
 * calls share none at the same time, as they would by HTTP/2: one that gets no answer takes its connection with it.
 */
const withFreshConnections = beforeReactNative(
  `OkHttpClientProvider.setOkHttpClientFactory {
      OkHttpClientProvider.createClientBuilder()
        .protocols(listOf(Protocol.HTTP_1_1))
        .connectionPool(ConnectionPool(5, 500, TimeUnit.MILLISECONDS))
        .build()
    }`,
  'com.facebook.react.modules.network.OkHttpClientProvider',
  'java.util.concurrent.TimeUnit',
  'okhttp3.ConnectionPool',
  'okhttp3.Protocol',
)

/** Phones neither recolour the app in their dark mode nor break its lines elsewhere than React Native measured them. */
const withPlainWindows: ConfigPlugin = config =>
  withAndroidStyles(config, project => {
    const items = { 'android:forceDarkAllowed': '29', 'android:useBoundsForWidth': '35' }
    for (const [name, targetApi] of Object.entries(items)) {
      const item = { add: true, parent: AndroidConfig.Styles.getAppThemeGroup(), name, value: 'false', targetApi }
      project.modResults = AndroidConfig.Styles.assignStylesValue(project.modResults, item)
    }
    return project
  })

/** Large screens leave portrait to the app only when it asks. */
const withPortraitEverywhere: ConfigPlugin = config =>
  withAndroidManifest(config, project => {
    const name = 'android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY'
    Object.assign(AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults), {
      property: [{ $: { 'android:name': name, 'android:value': 'true' } }],
    })
    return project
  })

/** Fonts, icons and packages ask that their licences travel with every copy. */
const withLicences: ConfigPlugin = config =>
  withDangerousMod(config, [
    'android',
    project => {
      const { projectRoot, platformProjectRoot } = project.modRequest
      const assets = join(platformProjectRoot, 'app/src/main/assets')
      mkdirSync(assets, { recursive: true })
      copyFileSync(join(projectRoot, 'assets/licences.txt'), join(assets, 'licences.txt'))
      return project
    },
  ])

const font = (fontFamily: string, path: string, weight = 400) => ({ fontFamily, fontDefinitions: [{ path, weight }] })

const config: ExpoConfig = {
  name: '沐禾',
  slug: 'muhe',
  scheme: 'muhe',
  version: '1.0.0',
  orientation: 'portrait',
  icon: './assets/app/icon.png',
  userInterfaceStyle: 'light',
  platforms: ['android', 'web'],
  android: {
    package: 'app.muhe',
    versionCode: Number(releaseVersionCode ?? 1),
    // The system's own picker shows the pictures, and nothing is recorded; packages would ask for more than the app uses.
    blockedPermissions: [
      'CAMERA',
      'RECORD_AUDIO',
      'READ_MEDIA_AUDIO',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      'READ_MEDIA_VISUAL_USER_SELECTED',
      'SYSTEM_ALERT_WINDOW',
    ].map(name => `android.permission.${name}`),
    adaptiveIcon: {
      foregroundImage: './assets/app/adaptive-foreground.png',
      monochromeImage: './assets/app/adaptive-monochrome.png',
      backgroundColor: '#8B83F5',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/app/favicon.png' },
  plugins: [
    ['expo-router', { root: './src/routes', sitemap: false }],
    ['expo-splash-screen', { image: './assets/app/splash.png', imageWidth: 144, backgroundColor: '#DDF2F4' }],
    [
      'expo-font',
      {
        android: {
          fonts: [
            font('CandyRounded', './assets/fonts/CandyRounded.ttf'),
            font('CandyHandwritten', './assets/fonts/CandyHandwritten.ttf'),
            font('HalvaneSansRegular', './assets/fonts/HalvaneSans-Regular.ttf'),
            font('HalvaneSansMedium', './assets/fonts/HalvaneSans-Medium.ttf', 500),
            font('HalvaneSansBold', './assets/fonts/HalvaneSans-Bold.ttf', 700),
            font('HalvanePromo', './assets/fonts/HalvanePromo.ttf'),
            font('PelwynBrandDisplay', './font/ruizichaopaiqingtianjian-shantejihei.ttf'),
          ],
        },
      },
    ],
    'expo-secure-store',
    'expo-image',
    'expo-asset',
    // The app draws up to the edge; a grey veil behind the system's buttons would hide the page's foot, which is pale.
    ['expo-navigation-bar', { enforceContrast: false, style: 'dark' }],
    [
      'expo-build-properties',
      {
        android: {
          // Health Connect and the question whether the app may install packages need Android 8.
          minSdkVersion: 26,
          // An emulator of another kind gets its own from `expo run:android`.
          buildArchs: ['arm64-v8a', 'armeabi-v7a'],
          // The pictures are small already, and games recognise them by their content.
          enablePngCrunchInReleaseBuilds: false,
          usesCleartextTraffic: localTestNetwork,
        },
      },
    ],
  ],
  runtimeVersion: { policy: 'appVersion' },
  // The app asks for resources when the service tells it to, never by itself.
  updates:
    updatesUrl && updatesCertificate
      ? {
          url: updatesUrl,
          checkAutomatically: 'NEVER',
          // Expo knows paths from the project's folder only.
          codeSigningCertificate: relative(__dirname, resolve(__dirname, updatesCertificate)),
          codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
        }
      : { enabled: false },
  extra: {
    localTestNetwork,
    ota: { channel: process.env.UPDATES_CHANNEL || 'production', manifestVersion: process.env.UPDATES_VERSION || '1' },
  },
  experiments: { reactCompiler: true },
}

const nativeChanges = [
  withReleaseKey,
  withSystemWeights,
  withFreshConnections,
  withPlainWindows,
  withPortraitEverywhere,
  withLicences,
]
export default nativeChanges.reduce((changed, apply) => apply(changed), config)
