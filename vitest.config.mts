import { transformAsync } from '@babel/core';
import { playwright } from '@vitest/browser-playwright';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { chromiumPath } from './tools/chromium.mts';

const alias = { '@': fileURLToPath(new URL('./src', import.meta.url)) };
const webFirst = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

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

/** Answers /echo/<status> with that status, and with what it was sent as JSON. */
const echo: Plugin = {
  name: 'echo',
  configureServer({ middlewares }) {
    middlewares.use('/echo', async (request, response) => {
      let body = '';
      for await (const piece of request) body += piece;
      response.statusCode = Number(request.url?.slice(1));
      response.end(JSON.stringify({ method: request.method, headers: request.headers, body }));
    });
  },
};

export default defineConfig({
  test: {
    projects: [
      {
        resolve: { alias, extensions: webFirst },
        test: {
          name: 'plain',
          environment: 'node',
          include: ['{src,local,tools}/**/*.test.ts'],
          testTimeout: 20_000,
          hookTimeout: 60_000,
        },
      },
      {
        resolve: { alias },
        test: {
          name: 'sql',
          environment: 'node',
          include: ['supabase/tests/**/*.test.ts'],
          testTimeout: 20_000,
          hookTimeout: 60_000,
        },
      },
      {
        test: {
          name: 'e2e',
          environment: 'node',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
      {
        plugins: [worklets, sqlite, echo],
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
            'react',
            'react-dom/client',
            'react/jsx-dev-runtime',
            'react/jsx-runtime',
            'react-native-web',
            'expo',
            'expo-asset',
            'await-lock',
          ],
          rolldownOptions: {
            resolve: { extensions: webFirst },
            moduleTypes: { '.js': 'jsx' },
            shimMissingExports: true, // Expo's sources import some types as if they were values
          },
        },
        test: {
          name: 'components',
          include: ['src/**/*.test.tsx'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({
              launchOptions: {
                executablePath: chromiumPath(),
                args: [
                  '--use-fake-device-for-media-stream',
                  '--use-fake-ui-for-media-stream',
                  '--autoplay-policy=no-user-gesture-required', // as on a page that somebody has touched
                ],
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
    ],
  },
});
