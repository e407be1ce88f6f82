import expoConfig from 'expo/config';
import { readFileSync } from 'node:fs';
import { defineConfig, type Plugin, type Rolldown } from 'vite';
import { markSvg } from './src/design/brand/markSvg.ts';
import { DEV2_PLUM } from './src/design/tokens/dev2Colours.ts';
import { browserBuild } from './tools/browserBuild.mts';
import { site } from './tools/sitePages.mts';

/** The page shows the app's mark before anything else has come: a style sheet of its own would hold that up. */
const mark: Plugin = {
  name: 'mark',
  transformIndexHtml: (html) => ({
    html: html.replace('%MARK%', markSvg({ back: DEV2_PLUM.base, front: '#FFFFFF', rim: 'none', gap: true })),
    tags: [{ tag: 'style', children: readFileSync('src/platform/browser/forcedColours.css', 'utf8') }],
  }),
};

/** Lets a browser fetch what the first screen needs while it still reads the first script: home's, or the front door's. */
const preloads: Plugin = {
  name: 'preloads',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      function scriptsOf(...screens: string[]) {
        const files = new Set<string>();
        function take(name: string) {
          const file = bundle[name];
          if (file?.type !== 'chunk' || files.has(name)) return;
          files.add(name);
          file.imports.forEach(take);
        }
        for (const file of Object.values(bundle)) {
          const path = file.type === 'chunk' && file.facadeModuleId?.split('/src/screens/')[1];
          if (path && screens.includes(path)) take(file.fileName);
        }
        return [...files].filter((file) => !html.includes(file));
      }
      const home = scriptsOf('index.tsx', '(shell)/_layout.tsx', '(shell)/sky.tsx');
      const door = scriptsOf('index.tsx', 'welcome.tsx');
      // As the app's entry tells them apart.
      const children = `
      for (const file of Object.keys(localStorage).some((key) => key.endsWith('-auth-token'))
        ? ${JSON.stringify(home)}
        : ${JSON.stringify(door)}) {
        const link = { rel: 'modulepreload', crossOrigin: '', href: '/' + file };
        document.head.append(Object.assign(document.createElement('link'), link));
      }
    `;
      return [{ tag: 'script', children, injectTo: 'head' }];
    },
  },
};

/** The router draws nothing while a screen's script is on its way. */
const opening: Plugin = {
  name: 'opening',
  enforce: 'pre',
  transform: (_code, id) =>
    id.endsWith('/expo-router/build/views/SuspenseFallback.js')
      ? `export { Opening as SuspenseFallback } from '@/shell/Opening';`
      : null,
};

type Graph = Rolldown.ChunkingContext;

/** A build that follows changes asks them anew only for new modules: at worst one loads with another script. */
const starts = new Map<string, Set<string>>();

/**
 * The modules that load by themselves, as routes do, and bring this one along. The kit page isn't counted: it shows
 * everything, and what it shares with one route would load with all of them. Neither is React Native's one entry.
 */
function startsOf(id: string, graph: Graph): Set<string> {
  const known = starts.get(id);
  if (known) return known;
  const found = new Set<string>();
  starts.set(id, found);
  const module = graph.getModuleInfo(id);
  if (!module || /\/(screens\/dev2-kit\.tsx|react-native-web\/dist\/index\.js)$/.test(id)) return found;
  if (module.isEntry || module.dynamicImporters.length > 0) found.add(id);
  for (const importer of module.importers) for (const start of startsOf(importer, graph)) found.add(start);
  return found;
}

/**
 * What several routes share loads by subject; `ui` by kit, and the couple's room, watching and games by part: a chat needs
 * their data alone. A script takes along what it imports, so the lowest come first, and of the subjects the one that home
 * shows.
 */
const layers = [
  'platform',
  'backend',
  'design',
  'ui',
  'account',
  'rooms',
  'presence',
  'watch/(?:(?:data|rules)/|[^/]+\\.ts$)', // all that home needs to tell what a partner watches
  '(?!screens)',
];
const scripts = layers.map((folder) => ({
  test: new RegExp(`/src/${folder}`),
  name: (id: string, graph: Graph) =>
    startsOf(id, graph).size < 2
      ? null
      : (/\/src\/((?:ui\/|couples\/|watch\/|games\/(?:sessions\/)?)?[^/]+)\//.exec(id)?.[1]?.replaceAll('/', '-') ??
        null),
  minShareCount: 2,
}));

/**
 * What a start leads to, and what runs beside home from then on, each with all that it needs and those before it don't
 * have: a script by subject would bring along rooms and games that nobody has opened.
 */
const firstNeeds = Object.entries({
  door: /\/screens\/(index|welcome)\.tsx$/,
  home: /\/screens\/\(shell\)\/(_layout|sky)\.tsx$/,
  tasks:
    /\/(appEngine|sendLeft|roomsCalls|countUnread|wipeSecretData|Banner|LobbyLayer|TakeoverLayer|\w+Keeper)\.tsx?$/,
});
const starters = firstNeeds.map(([script, needing]) => ({
  test: /^(?!.*\/src\/screens\/)/, // the screens' own files stay by themselves, for `preloads` to find
  name: (id: string, graph: Graph) => ([...startsOf(id, graph)].some((start) => needing.test(start)) ? script : null),
}));

const app = expoConfig.getConfig(import.meta.dirname, { isPublicConfig: true }).exp;

/** The app's page, `index.html`, with all it needs. */
export default defineConfig(({ mode }) => ({
  ...browserBuild,
  plugins: [
    ...browserBuild.plugins,
    mark,
    preloads,
    opening,
    site({
      host: app.extra?.site,
      androidPackage: app.android?.package,
      androidCertSha256: app.extra?.androidCertSha256,
    }),
  ],
  define: {
    ...browserBuild.define,
    __DEV__: JSON.stringify(mode !== 'production'),
    'process.env.NODE_ENV': JSON.stringify(mode),
    'process.env.APP_MANIFEST': JSON.stringify(JSON.stringify(app)),
    // What the router is told by Expo's own bundler.
    'process.env.EXPO_BASE_URL': '""',
    'process.env.EXPO_ROUTER_IMPORT_MODE': '"lazy"',
  },
  build: {
    rolldownOptions: {
      ...browserBuild.build.rolldownOptions,
      // Importing a file of these starts nothing: what nobody uses of an import point isn't loaded with it.
      treeshake: {
        moduleSideEffects: [
          { test: /\/src\/(design|ui)\//, sideEffects: false },
          { test: /\/react-native-gesture-handler\/lib\/module\/(components|handlers|web)\//, sideEffects: false },
        ],
      },
      output: {
        codeSplitting: { groups: [{ name: 'start', tags: ['$initial' as const] }, ...starters, ...scripts] },
        strictExecutionOrder: true, // keeps files in functions of their own: a browser reads a script faster so
      },
    },
  },
}));
