import type { Plugin } from 'esbuild';
import { stat } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';

/** Packages come from this repository, wherever the function stands. */
const ROOT = fileURLToPath(new URL('../..', import.meta.url));
const RUNTIME = fileURLToPath(new URL('./runtime.ts', import.meta.url));

/** Leads `npm:name@1/part` and `jsr:@supabase/name@2` to installed packages; a version is whatever is installed. */
const hostedImports: Plugin = {
  name: 'hosted-imports',
  setup(build) {
    build.onResolve({ filter: /^(npm|jsr):/ }, ({ path, kind }) => {
      if (path.endsWith('.d.ts')) return { path, namespace: 'types' };
      const [, name = '', inside = ''] = /^\w+:\/?((?:@[^/]+\/)?[^/@]+)(?:@[^/]+)?(\/.*)?$/.exec(path) ?? [];
      return build.resolve(name + inside, { kind, resolveDir: ROOT });
    });
    build.onLoad({ filter: /.*/, namespace: 'types' }, () => ({ contents: '' }));
  },
};

/** Files by path, each with a stamp that changes when the file does. */
export type Stamps = Map<string, string>;

/**
 * Writes a function and all it imports into one file. Resolves to the files of its own that it was made of, as they
 * stood before they were read: what is saved in the meantime counts as a change.
 */
export async function bundle(entry: string, outfile: string): Promise<Stamps> {
  const { build } = await import('esbuild'); // costs nothing until a function is called
  const stamps: Stamps = new Map();
  const stamping: Plugin = {
    name: 'stamping',
    setup({ onLoad }) {
      onLoad({ filter: /.*/, namespace: 'file' }, async ({ path }) => {
        if (!path.includes('node_modules')) stamps.set(path, await stampOf(path));
        return undefined; // it is read as always
      });
    },
  };
  await build({
    stdin: {
      contents: `import ${JSON.stringify(RUNTIME)}; import ${JSON.stringify(entry)};`,
      resolveDir: ROOT,
    },
    absWorkingDir: ROOT,
    outfile,
    bundle: true,
    format: 'esm',
    platform: 'node',
    target: 'node20',
    sourcemap: 'inline',
    sourcesContent: false,
    logLevel: 'silent',
    plugins: [hostedImports, stamping],
    tsconfigRaw: {},
    // Packages written for Node.js may still ask for its modules the old way.
    banner: {
      js: `import { createRequire as _require } from 'node:module'; const require = _require(import.meta.url);`,
    },
  });
  return stamps;
}

export const stampOf = (file: string): Promise<string> =>
  stat(file).then(
    ({ mtimeMs, size }) => `${mtimeMs} ${size}`,
    () => 'gone',
  );

export async function areUnchanged(stamps: Stamps): Promise<boolean> {
  const same = [...stamps].map(async ([file, stamp]) => (await stampOf(file)) === stamp);
  return (await Promise.all(same)).every(Boolean);
}
