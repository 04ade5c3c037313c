import Constants from 'expo-constants'
import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application'

/** Exactly as configured. The bundler puts the value in, so the name must stand here in full. */
export const bootstrapUrlsSetting = process.env.EXPO_PUBLIC_BOOTSTRAP_URLS ?? ''

/** Where the app finds its backend. */
export const configuredBootstrapUrls = bootstrapUrlsSetting
  .split(',')
  .map(url => url.trim())
  .filter(Boolean)

/** The installed package's version; a browser has none and takes the build's. Empty when neither is known. */
export const appVersion = nativeApplicationVersion?.trim() || Constants.expoConfig?.version?.trim() || ''

const buildNumber = /^\d+$/.test(nativeBuildVersion ?? '') ? Number(nativeBuildVersion) : NaN

/** The installed package's version code; none in a browser. */
export const installedVersionCode = Number.isSafeInteger(buildNumber) ? buildNumber : undefined

/** The app's configuration as it was built into the package. */
export const embeddedConfig: unknown = Constants.expoConfig

/** A test build may load the captcha page over plain http; one that updates itself over the air never may. */
export const captchaLocalHttpAllowed = () =>
  Constants.expoConfig?.extra?.localTestNetwork === true && Constants.expoConfig.updates?.enabled === false
