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

export default defineConfig({
  test: {
    projects: [
      {
        resolve: { alias },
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
        plugins: [worklets],
        resolve: { alias: { ...alias, 'react-native': 'react-native-web' }, extensions: webFirst },
        define: {
          global: 'globalThis',
          __DEV__: 'true',
          'process.env.EXPO_OS': '"web"',
          'process.env.NODE_ENV': '"test"',
        },
        optimizeDeps: {
          include: ['react', 'react-dom/client', 'react/jsx-dev-runtime', 'react-native-web'],
          rolldownOptions: { resolve: { extensions: webFirst }, moduleTypes: { '.js': 'jsx' } },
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
                args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
    ],
  },
});
