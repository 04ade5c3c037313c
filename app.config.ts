import type { ExpoConfig } from 'expo/config'

// A build whose backend speaks plain http is a test build: it may fetch the captcha page that way too.
const localTestNetwork = /^http:/.test(process.env.EXPO_PUBLIC_BOOTSTRAP_URLS ?? '')

const updatesUrl = process.env.UPDATES_URL
const updatesCertificate = process.env.UPDATES_CERTIFICATE
if (updatesUrl && !updatesCertificate) throw new Error('UPDATES_URL needs UPDATES_CERTIFICATE: updates must be signed')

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
    versionCode: 1,
    // Pictures are picked, never taken; packages would ask for more than the app uses.
    blockedPermissions: ['CAMERA', 'RECORD_AUDIO', 'READ_MEDIA_AUDIO', 'SYSTEM_ALERT_WINDOW'].map(
      name => `android.permission.${name}`,
    ),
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
    'expo-font',
    'expo-secure-store',
    'expo-image',
    'expo-asset',
    ['expo-build-properties', { android: { usesCleartextTraffic: localTestNetwork } }],
  ],
  runtimeVersion: { policy: 'appVersion' },
  // The app asks for resources when the service tells it to, never by itself.
  updates: updatesUrl
    ? {
        url: updatesUrl,
        checkAutomatically: 'NEVER',
        codeSigningCertificate: updatesCertificate,
        codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
      }
    : { enabled: false },
  extra: {
    localTestNetwork,
    ota: { channel: process.env.UPDATES_CHANNEL || 'production', manifestVersion: process.env.UPDATES_VERSION || '1' },
  },
  experiments: { reactCompiler: true },
}

export default config
