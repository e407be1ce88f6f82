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

/** A machine that runs all the tests at once takes its time. */
const patient = {
  testTimeout: 60_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 10_000 } },
  setupFiles: ['tools/patience.ts'],
};

export default defineConfig({
  test: {
    projects: [
      {
        resolve: { alias, extensions: webFirst },
        test: { ...patient, name: 'plain', include: ['{src,local,tools}/**/*.test.ts'] },
      },
      {
        resolve: { alias },
        test: { ...patient, name: 'sql', include: ['supabase/tests/**/*.test.ts'] },
      },
      {
        // The same tests of the services and of the SQL, on a server in place of the embedded Postgres.
        resolve: { alias },
        test: {
          ...patient,
          name: 'postgres',
          include: ['{local/*,supabase/tests}/**/*.test.ts'],
          globalSetup: ['tools/postgres.ts'],
        },
      },
      {
        test: { ...patient, name: 'e2e', include: ['e2e/**/*.test.ts'], globalSetup: ['e2e/build.ts'] },
      },
      {
        ...browserBuild,
        plugins: [...browserBuild.plugins, echo],
        // All of them, also when only some run: a package that is first met in a test is bundled under its feet.
        optimizeDeps: { ...browserBuild.optimizeDeps, entries: ['src/**/*.test.tsx', 'src/**/*.look.tsx'] },
        test: {
          ...patient,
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
