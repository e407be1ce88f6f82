import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { alias, browserBuild, webFirst } from './tools/browserBuild.mts';
import { chromiumPath } from './tools/chromium.mts';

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
        ...browserBuild,
        plugins: [...browserBuild.plugins, echo],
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
