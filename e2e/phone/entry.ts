/// <reference types="expo/types/metro-require" />

// The app as it starts on a phone. Beside that it lends the tests its doors to the native side, by name.
const modules = require.context('../../src/platform', true, /^\.\/(?!browser)\w+\/\w+\.tsx?$/);
const platform = {};
for (const file of modules.keys()) {
  Object.defineProperty(platform, file.replace(/^.*\/|\.\w+$/g, ''), { get: () => modules(file) });
}
Object.assign(globalThis, { platform });
require('../../src/shell/entry');
