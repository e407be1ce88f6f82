import { transformAsync } from '@babel/core';
import { fileURLToPath } from 'node:url';
import type { Plugin, UserConfig } from 'vite';

export const alias = { '@': fileURLToPath(new URL('../src', import.meta.url)) };
export const webFirst = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

/** Reanimated refuses to run code that its own transform has not seen. */
const worklets: Plugin = {
  name: 'worklets',
  enforce: 'pre',
  async transform(code, id) {
    if (!/\/src\/.*\.tsx?$/.test(id) || !/reanimated|worklet/.test(code)) return null;
    const done = await transformAsync(code, {
      filename: id,
      babelrc: false,
      configFile: false,
      sourceMaps: true,
      presets: [['@babel/preset-typescript', { onlyRemoveTypeImports: true }]],
      plugins: ['react-native-worklets/plugin'],
      parserOpts: { plugins: ['jsx', 'typescript'] },
    });
    return done?.code ? { code: done.code, map: done.map } : null;
  },
};

/** SQLite's browser form is written for Metro: its worker and its CommonJS need other words here. */
const sqlite: Plugin = {
  name: 'sqlite',
  enforce: 'pre',
  transform(code, id) {
    if (!id.includes('/expo-sqlite/')) return null;
    if (/\/wa-sqlite\.js/.test(id)) return `${code}\nexport default Module;`;
    if (/\/ExpoSQLite\.web\.js/.test(id)) return `export { default } from '../web/SQLiteModule';`;
    return code
      .replace(`'./worker', window.location.href)`, `'./worker.ts', import.meta.url), { type: 'module' }`)
      .replace(`/wa-sqlite.wasm'`, `/wa-sqlite.wasm?url'`)
      .replaceAll('__DEV__', 'false'); // no inspector
  },
};

/** The drawing engine's file is fetched, not imported. */
const engineFile: Plugin = {
  name: 'engineFile',
  enforce: 'pre',
  async resolveId(id, importer) {
    if (!id.endsWith('/canvaskit.wasm')) return null;
    const file = await this.resolve(id, importer, { skipSelf: true });
    return file && `${file.id}?url`;
  },
};

/** The page tells the app where its backend is, as a served page does. This one is never there. */
const backend: Plugin = {
  name: 'backend',
  transformIndexHtml: () => [
    {
      tag: 'script',
      attrs: { type: 'application/json', id: 'velmora-config' },
      children: JSON.stringify({ supabaseUrl: 'http://backend.invalid', supabaseAnonKey: 'anon' }),
    },
  ],
};

/** How Vite builds the app's components for a browser, for their tests and their pictures. */
export const browserBuild = {
  plugins: [worklets, sqlite, engineFile, backend],
  resolve: { alias: { ...alias, 'react-native': 'react-native-web' }, extensions: webFirst },
  define: {
    global: 'globalThis',
    __DEV__: 'true',
    'process.env.EXPO_OS': '"web"',
    'process.env.NODE_ENV': '"test"',
  },
  optimizeDeps: {
    exclude: ['expo-sqlite'],
    include: [
      '@sentry/browser',
      '@supabase/supabase-js',
      'react',
      'react-dom/client',
      'react/jsx-dev-runtime',
      'react/jsx-runtime',
      'react-native-web',
      'expo',
      'expo-asset',
      'expo-blur',
      'expo-router',
      'expo-router/react-navigation',
      'react-native-reanimated',
      'react-native-safe-area-context',
      'react-native-svg',
      'react-native-gesture-handler',
      'await-lock',
      'canvaskit-wasm/bin/full/canvaskit',
      'uqr',
    ],
    rolldownOptions: {
      resolve: { extensions: webFirst },
      moduleTypes: { '.js': 'jsx' },
      shimMissingExports: true, // Expo's sources import some types as if they were values
    },
  },
} satisfies UserConfig;
