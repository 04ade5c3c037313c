const { getConfig } = require('expo/config')
const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
config.resolver.assetExts.push('ogg', 'atlas', 'skel')
// The app's configuration is compiled into its code, so a change of it must not meet an older cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion = JSON.stringify([getConfig(__dirname).exp, settings.sort()])

// Modules run when they are first used, so a start pays only for the first screen.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } })

module.exports = config
