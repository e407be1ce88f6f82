const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm'); // the browser form of SQLite
// The browser's bundle has the app's settings written into it, so other settings need another one.
config.cacheVersion = JSON.stringify(getConfig(__dirname, { isPublicConfig: true }).exp);
module.exports = config;
