import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vite';
import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import { alias, stageBuild, webFirst } from './tools/browserBuild.mts';
import { runOnce, testChromiumOptions } from './tools/chromium.mts';
import { LongestFirst } from './tools/fileOrder.mts';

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

/** Pages read no maps, which are longer than the code. When a test fails, Vitest finds them in Vite's own graph. */
const unmapped: Plugin = {
  name: 'unmapped',
  configureServer({ environments: { client } }) {
    const transform = client.transformRequest.bind(client);
    client.transformRequest = async (url) => {
      const result = await transform(url);
      return result && { ...result, map: { mappings: '' } };
    };
  },
};

/**
 * React notes where each element was made, and tells the browser's own tools of all that it draws. Here nobody reads
 * either, and it takes as long as some of the drawing.
 */
const quietReact = {
  plugins: [
    {
      name: 'quiet-react',
      transform(code: string, id: string) {
        if (!/\/react\/cjs\/react[\w-]*\.development\.js$/.test(id)) return null;
        return code.replaceAll('1e4 > ReactSharedInternals.recentlyCreatedOwnerStacks++', 'false');
      },
    },
  ],
  transform: { define: { 'console.createTask': 'undefined', 'console.timeStamp': 'undefined' } },
};

/** As many pages as `--maxWorkers` says, which Vitest heeds for processes alone. */
const asManyPages: Plugin = {
  name: 'as-many-pages',
  configureVitest({ vitest, project }) {
    project.config.maxWorkers ??= vitest.config.maxWorkers;
  },
};

/** A file of pictures is a file of tests too: none may keep anybody out. */
const looks: Plugin = {
  name: 'looks',
  transform(code, id) {
    if (!id.endsWith('.look.tsx')) return null;
    const pictures = JSON.stringify(`${id}?pictures`); // the file itself, without these lines
    return {
      code: `${code}
        import { checkLooks } from '@/testing/checkLooks';
        import * as looks from ${pictures};
        checkLooks(looks);`,
      map: null,
    };
  },
};

/** A machine that runs all the tests at once takes its time. */
const patient = {
  execArgv: runOnce,
  testTimeout: 60_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 10_000 } },
  setupFiles: ['tools/eachFile.ts'],
};

/** A journey takes as long as a person would. */
const journeys = { ...patient, testTimeout: 180_000, expect: { poll: { timeout: 30_000 } } };

/** Most files share a page or a process: to load the app's modules for each took more than half of the time. */
const FRESH = '**/*.fresh.test.{ts,tsx}';
const sharedModules: Plugin = {
  name: 'shared-modules',
  transform(code, id) {
    if (/\.test\.tsx?$/.test(id) && code.includes('vi.mock('))
      this.error('It changes modules that others use. Name it .fresh.test, and it gets modules of its own.');
  },
};

/** Files of pictures that `tools/test.ts` leaves out: nothing in them has changed since they last held. */
const heldPictures = (process.env.HELD_PICTURES ?? '').split(',').filter(Boolean);

const inBrowser = (name: string, options: TestProjectInlineConfiguration['test'], ...more: Plugin[]) => ({
  ...stageBuild,
  define: { ...stageBuild.define }, // Vitest takes what it has read out of it
  plugins: [...stageBuild.plugins, unmapped, asManyPages, echo, looks, ...more],
  // All of them, also when only some run: a package that is first met in a test is bundled under its feet.
  optimizeDeps: {
    ...stageBuild.optimizeDeps,
    rolldownOptions: { ...stageBuild.optimizeDeps.rolldownOptions, ...quietReact },
    include: [...stageBuild.optimizeDeps.include, 'axe-core', 'canvaskit-wasm/bin/full/canvaskit'],
    entries: ['src/**/*.{test,look,web}.tsx'],
  },
  test: {
    ...patient,
    name,
    ...options,
    browser: {
      enabled: true,
      headless: true,
      screenshotFailures: false,
      provider: playwright({
        launchOptions: testChromiumOptions(
          '--use-fake-ui-for-media-stream',
          '--autoplay-policy=no-user-gesture-required', // as on a page that somebody has touched
        ),
      }),
      instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
    },
  },
});

export default defineConfig({
  test: {
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        plugins: [sharedModules],
        resolve: { alias, extensions: webFirst },
        test: {
          ...patient,
          name: 'plain',
          include: ['{src,local,tools}/**/*.test.ts'],
          exclude: [FRESH],
          isolate: false,
        },
      },
      {
        resolve: { alias, extensions: webFirst },
        test: { ...patient, name: 'plain-fresh', include: ['{src,local,tools}/**/*.fresh.test.ts'] },
      },
      {
        resolve: { alias },
        test: { ...patient, name: 'sql', include: ['supabase/tests/**/*.test.ts'], isolate: false },
      },
      {
        // The same tests of the services and of the SQL, on a server in place of the embedded Postgres.
        resolve: { alias },
        test: {
          ...patient,
          name: 'postgres',
          include: ['{local/*,supabase/tests}/**/*.test.ts'],
          exclude: ['local/functions/**', 'local/database/{crash,snapshots}.test.ts'], // a server has no part in them
          globalSetup: ['tools/postgres.ts'],
          isolate: false,
        },
      },
      {
        resolve: { alias, extensions: webFirst }, // for what the app puts into pages of other sites
        test: { ...journeys, name: 'e2e', include: ['e2e/*.test.ts'], globalSetup: ['e2e/build.ts'], isolate: false },
      },
      {
        test: { ...journeys, name: 'phone', include: ['e2e/phone/*.test.ts'], globalSetup: ['e2e/phone/build.ts'] },
      },
      inBrowser(
        'components',
        {
          include: ['src/**/*.{test,look}.tsx'],
          exclude: [FRESH, ...heldPictures],
          isolate: false,
          setupFiles: [...patient.setupFiles, 'src/testing/sharedPage.ts'],
        },
        sharedModules,
      ),
      inBrowser('components-fresh', { include: ['src/**/*.fresh.test.tsx'] }),
    ],
  },
});
