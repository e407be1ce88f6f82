import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, rmSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

/** Everything that ends up in the bundle or decides what does. */
const SOURCES = [
  'src',
  'assets',
  'public',
  'app.json',
  'app.config.js',
  'babel.config.js',
  'metro.config.js',
  'package.json',
  'package-lock.json',
  'tsconfig.json',
  '.env',
  '.env.local',
  'tools/builtApp.ts',
];

/** What the first drawing waits for, though the scripts ask for it only once they run. */
const FIRST_FILES = /\/(_layout-\w+\.js|Geologica-\w+\.\w+\.ttf)$/;

export type Target = 'web' | 'android';

/** Bundles the app into `dist/<target>`, unless nothing has changed since the last time. Resolves to that folder. */
export async function builtApp(target: Target, say: (line: string) => void): Promise<string> {
  const folder = join('dist', target);
  const mark = join('.local', `built-${target}`);
  const now = await fingerprint();
  if (existsSync(folder) && (await readFile(mark, 'utf8').catch(() => '')) === now) return folder;
  say(`Bundling the app for ${target === 'web' ? 'the browser' : 'Android'} …`);
  const unfinished = join('.local', `bundle-${target}-${process.pid}`); // who looks at the old one can go on until then
  try {
    await expoExport(target, unfinished);
    if (target === 'web') await preloadFirstFiles(unfinished);
    await rm(mark, { force: true });
    await rm(folder, { recursive: true, force: true });
    await mkdir(dirname(folder), { recursive: true });
    await rename(unfinished, folder);
    await writeFile(mark, now);
  } finally {
    await rm(unfinished, { recursive: true, force: true });
  }
  return folder;
}

/** Lets a browser fetch them beside the first scripts. */
async function preloadFirstFiles(folder: string) {
  const files = (await readdir(folder, { recursive: true })).map((file) => `/${file.replaceAll('\\', '/')}`);
  const links = files
    .filter((file) => FIRST_FILES.test(file))
    .map(
      (file) =>
        `<link rel="preload" href="${file}" ${file.endsWith('.js') ? 'as="script"' : 'as="font" crossorigin'} />`,
    );
  const page = join(folder, 'index.html');
  const html = await readFile(page, 'utf8');
  await writeFile(page, html.replace('</head>', `${links.join('\n')}\n</head>`));
}

async function fingerprint(): Promise<string> {
  const hash = createHash('sha256').update(process.version);
  const settings = Object.entries(process.env).filter(([name]) => /^(VELMORA|EXPO_PUBLIC)_/.test(name));
  hash.update(JSON.stringify(settings.sort()));
  for (const source of SOURCES) {
    if (!existsSync(source)) continue;
    const files = (await stat(source)).isDirectory()
      ? (await readdir(source, { recursive: true, withFileTypes: true }))
          .filter((entry) => entry.isFile() && !/\.(test|look)\.tsx?$/.test(entry.name))
          .map((entry) => join(entry.parentPath, entry.name))
          .sort()
      : [source];
    for (const file of files) hash.update(file).update(await readFile(file));
  }
  return hash.digest('hex');
}

/** Bundles a project: this one, or another one that uses its packages. */
export async function expoExport(target: Target, folder: string, project = '.'): Promise<void> {
  const TMPDIR = resolve('.local/bundler'); // where it keeps what it knows from the last time
  await mkdir(TMPDIR, { recursive: true });
  const child = spawn(
    process.execPath,
    [resolve('node_modules/expo/bin/cli'), 'export', '--platform', target, '--output-dir', resolve(folder)],
    {
      cwd: project,
      env: { ...process.env, TMPDIR, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
      stdio: ['ignore', 'pipe', 'pipe'],
    },
  );
  let said = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part: Buffer) => (said += part.toString()));
  const tidy = () => {
    child.kill('SIGKILL');
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  };
  process.once('exit', tidy); // when nobody waits for it any more
  const code = await new Promise<number | null>((done, fail) => child.on('error', fail).on('close', done));
  process.off('exit', tidy);
  if (code !== 0) throw new Error(`The ${target} bundle failed.\n${said}`);
}

async function main() {
  const target = process.argv[2];
  if (target !== 'web' && target !== 'android') throw new Error('Name what to bundle for: web or android.');
  process.once('SIGINT', () => process.exit(130)).once('SIGTERM', () => process.exit(130));
  await builtApp(target, console.log);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  main().catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
}
