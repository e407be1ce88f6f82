import { type BabelFileResult, transformAsync } from '@babel/core';
import react from '@vitejs/plugin-react';
import { readFileSync } from 'node:fs';
import { readdir, readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import type { Plugin, UserConfig } from 'vite';

export const alias = { '@': fileURLToPath(new URL('../src', import.meta.url)) };
export const webFirst = ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];

/** The transform of the animations must find their functions where they were written. */
const compiler = { environment: { enableCustomTypeDefinitionForReanimated: true } };

/** Reanimated refuses to run code that its own transform has not seen. It comes after the React Compiler. */
function worklets(): Plugin {
  const done = new Map<string, { code: string; result: Promise<BabelFileResult | null> }>();
  return {
    name: 'worklets',
    enforce: 'pre',
    async transform(code, id) {
      if (id.includes('/node_modules/') || !/\.tsx?(\?|$)/.test(id) || !/reanimated|worklet/.test(code)) return null;
      let file = done.get(id);
      if (file?.code !== code) done.set(id, (file = { code, result: withWorklets(code, id) })); // it is slow
      const result = await file.result;
      return result?.code ? { code: result.code, map: result.map } : null;
    },
  };
}

const withWorklets = (code: string, filename: string) =>
  transformAsync(code, {
    filename,
    babelrc: false,
    configFile: false,
    sourceMaps: true,
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]], // a page has one thread
  });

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

/**
 * A long list draws each row wherever one has become free. Keys and screen readers walk through a page in the order of
 * its elements, so these have to stand as the rows do.
 */
const rowOrder: Plugin = {
  name: 'rowOrder',
  enforce: 'pre',
  transform(code, id) {
    if (!id.endsWith('/recyclerview/ViewHolderCollection.js')) return null;
    const rows = '[...renderStack].sort(([, a], [, b]) => a.index - b.index)';
    return code.replace('Array.from(renderStack.entries(),', `Array.from(${rows},`);
  },
};

/**
 * An animation that begins in a busy frame is told the time of now, and after it that of frames which began earlier. A
 * spring that runs backwards shoots far off: a sheet would stand on the whole screen before it comes up.
 */
const onwards: Plugin = {
  name: 'onwards',
  enforce: 'pre',
  transform(code, id) {
    if (!id.endsWith('/react-native-reanimated/lib/module/valueSetter.js')) return null;
    const frame = 'animation.onFrame(animation, timestamp)';
    if (!code.includes(frame)) throw new Error(`${id} tells its frames in another way.`);
    return code.replace(frame, 'animation.onFrame(animation, Math.max(timestamp, currentTimestamp))');
  },
};

/**
 * Parts of packages that the browser form never comes to, but would load first of all: the animations' ready-made
 * entrances, of which the app has its own, and their lists; the engine that gestures had before the present one, and its
 * lists and fields; the router's own bars, previews and list of screens; and what the backend's client has for passkeys and
 * tables of analytics. What it has for administrators stays: it ends the user's own session, too.
 */
const UNUSED = new RegExp(
  [
    '/react-native-reanimated/.+/layoutReanimation/(web/animation|default\\w+)/',
    '/react-native-reanimated/.+/component/FlatList\\.',
    '/react-native-web/.+/Animated/components/Animated\\w+List\\.',
    '/react-native-gesture-handler/.+/(web_hammer/|components/GestureComponents\\.)',
    '/expo-router/build/react-navigation/(elements/(Badge|Button|Header/Header(BackButton)?)|.+/BottomTabItem)\\.',
    '/@supabase/auth-js/.+/webauthn(\\.errors)?\\.',
    '/iceberg-js/',
    '/expo-router/build/(views/Sitemap|layouts/stack-utils/toolbar/.+|link/preview/HrefPreview|.+/HeaderSearchBar)\\.',
  ].join('|'),
);
/** The client makes one of each as it starts. */
const MADE_ONLY = 'class Unused {}\nexport { Unused as default, Unused as WebAuthnApi };';
const unused: Plugin = {
  name: 'unused',
  enforce: 'pre',
  load: { filter: { id: UNUSED }, handler: () => MADE_ONLY },
};

const packageAt = (file: string) => /^\/?\w.*\/node_modules\/(?:expo-router|@shopify\/flash-list)\//.exec(file)?.[0];

/** Gestures ask whether they lie on such a list, for whoever still wraps one in the old way. */
const lists: Plugin = {
  name: 'lists',
  enforce: 'pre',
  apply: 'build',
  transform: (code, id) =>
    id.endsWith('/findNodeHandle.web.js')
      ? code.replace("import { FlatList } from 'react-native';", 'class FlatList {}')
      : null,
};

/** What React Native's browser form has in a file of that name. */
const index = readFileSync(createRequire(import.meta.url).resolve('react-native-web/dist/index.js'), 'utf8');
const ownFiles = new Set([...index.matchAll(/default as (\w+) \} from '\.\/exports\/\1'/g)].map(([, name]) => name));

/**
 * Whoever imports from React Native's one entry imports all that any screen has of it, so every start would load lists and
 * switches that nobody sees yet. Each file gets what it names. Packages in the old form of modules ask for the whole: they
 * get what they name anywhere.
 */
const parts: Plugin = {
  name: 'parts',
  enforce: 'pre',
  apply: 'build',
  resolveId(source, importer = '') {
    const folder = packageAt(importer);
    return folder && /^react-native(-web)?$/.test(source) ? `\0parts:${folder}` : null;
  },
  async load(id) {
    if (!id.startsWith('\0parts:')) return null;
    const folder = id.slice('\0parts:'.length);
    const named = new Set<string>();
    for (const file of await readdir(folder, { recursive: true })) {
      if (!file.endsWith('.js') || file.includes('node_modules')) continue;
      for (const [, name = ''] of (await readFile(folder + file, 'utf8')).matchAll(/\breact_native_1\.(\w+)/g))
        named.add(name);
    }
    const known = [...named].filter((name) => ownFiles.has(name)).sort();
    return known
      .map((name) => `export { default as ${name} } from 'react-native-web/dist/exports/${name}';`)
      .join('\n');
  },
  transform(code, id) {
    if (!/\.[jt]sx?(\?|$)/.test(id)) return null;
    const direct = code.replace(/^import \{([^}]+)\} from ["']react-native["'];/gm, (whole, names: string) => {
      const all = names.split(',').map((each) => each.trim());
      const own = all.filter((each) => ownFiles.has(each.split(' as ')[0]));
      const others = all.filter((each) => each && !own.includes(each));
      if (own.length === 0) return whole;
      const files = own.map((each) => {
        const [name, alias = name] = each.split(' as ');
        return `import ${alias} from 'react-native-web/dist/exports/${name}';`;
      });
      const lines = '\n'.repeat(whole.split('\n').length - 1); // what follows stays where it was
      return `${files.join(' ')} ${others.length > 0 ? `import { ${others.join(', ')} } from 'react-native';` : ''}${lines}`;
    });
    return direct === code ? null : { code: direct, map: null };
  },
};

const bundler = {
  resolve: { extensions: webFirst },
  moduleTypes: { '.js': 'jsx' },
  shimMissingExports: true, // Expo's sources import some types as if they were values
} as const;

/** What the app's own files import has to be there: a screen would find nothing in its place. */
const ownExports: Plugin = {
  name: 'ownExports',
  onLog(_level, { code, message }) {
    if (code === 'SHIMMED_EXPORT' && !message.includes('node_modules/')) throw new Error(message);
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

/** How Vite builds the app's source for a browser. */
export const browserBuild = {
  plugins: [react({ compiler }), worklets(), sqlite, rowOrder, onwards, unused, lists, parts, ownExports],
  resolve: { alias: { ...alias, 'react-native': 'react-native-web' }, extensions: webFirst },
  define: {
    global: 'globalThis',
    'process.env.EXPO_OS': '"web"',
    // Called by its bare name it could read every variable around it, so none would be renamed or optimised.
    eval: 'globalThis.eval',
  },
  worker: { format: 'es', plugins: () => [sqlite] },
  build: { rolldownOptions: bundler },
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
      'uqr',
    ],
    rolldownOptions: bundler,
  },
} satisfies UserConfig;

/** The same for components that stand alone: in their tests, on their pictures and where they are measured. */
export const stageBuild = {
  ...browserBuild,
  plugins: [...browserBuild.plugins, backend],
  define: { ...browserBuild.define, __DEV__: 'true', 'process.env.NODE_ENV': '"test"' },
} satisfies UserConfig;
