/**
 * Configures Metro to bundle this page with sources and packages from the app two folders up.
 */
const { join } = require('node:path')
const { getDefaultConfig } = require('expo/metro-config')

const app = join(__dirname, '..', '..')
const config = getDefaultConfig(__dirname)
config.watchFolders = [app]
config.resolver.nodeModulesPaths = [join(app, 'node_modules')]
config.resolver.assetExts.push('ogg', 'atlas', 'skel')

module.exports = config
