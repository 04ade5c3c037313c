const { getConfig } = require('expo/config')
const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
config.resolver.assetExts.push('ogg', 'atlas', 'skel')
// The app's configuration is compiled into its code, so a change of it must not meet an older cache.
config.cacheVersion = JSON.stringify(getConfig(__dirname).exp)

module.exports = config
