const { getConfig } = require('expo/config')
const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
config.resolver.assetExts.push('ogg', 'atlas', 'skel')
// The app's configuration is compiled into its code, so a change of it must not meet an older cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion = JSON.stringify([getConfig(__dirname).exp, settings.sort()])

// Packages look for these and do without them: engines for gestures and animations that no screen uses, and a font for
// native tabs. package.json keeps the engines' native halves out as well.
const absent = /^react-native-(gesture-handler|reanimated|worklets)($|\/)/
config.resolver.resolveRequest = (context, name, platform) => {
  if (absent.test(name)) throw new Error(`${name} is not part of the app`)
  return name === 'expo-symbols' ? { type: 'empty' } : context.resolveRequest(context, name, platform)
}

// Modules run when they are first used, so a start pays only for the first screen.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } })

module.exports = config
