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
  'index.html',
  'app.json',
  'app.config.js',
  'vite.config.mts',
  'package.json',
  'package-lock.json',
  'tsconfig.json',
  'e2e/phone/entry.ts',
  '.env',
  '.env.local',
  'tools/browserBuild.mts',
  'tools/builtApp.ts',
];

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
    if (target === 'web') await viteBuild(unfinished);
    else await androidBundle(unfinished);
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

/** Several may run at once: each fills a folder of its own. */
const viteBuild = (folder: string) =>
  run('The web bundle', folder, '.', 'vite/bin/vite.js', 'build', '--bypass-lock', '--emptyOutDir', '--outDir');

/**
 * As the build for phones makes it, but not minified: so errors name the functions that they passed. By one thread: each
 * more would warm up for itself, and six of them do half as much work again.
 */
async function androidBundle(folder: string): Promise<void> {
  await mkdir(folder, { recursive: true });
  const as = ['--platform', 'android', '--dev', 'false', '--minify', 'false', '--entry-file', 'e2e/phone/entry.ts'];
  const by = ['--max-workers', '1'];
  const to = ['--bundle-output', join(folder, 'app.js'), '--assets-dest'];
  await run('The bundle for Android', folder, '.', 'expo/bin/cli', 'export:embed', ...as, ...by, ...to);
}

/** Bundles a project with the framework's own tool: this one, or another one that uses its packages. */
export async function expoExport(target: Target, folder: string, project = '.'): Promise<void> {
  await run(`The ${target} bundle`, folder, project, 'expo/bin/cli', 'export', '--platform', target, '--output-dir');
}

/** Runs a bundler, whose last argument is the folder that it fills. */
async function run(what: string, folder: string, cwd: string, program: string, ...args: string[]): Promise<void> {
  const TMPDIR = resolve('.local/bundler'); // where it keeps what it knows from the last time
  await mkdir(TMPDIR, { recursive: true });
  const roomy = '--max-semi-space-size=64'; // what is soon forgotten is cleared up less often
  const child = spawn(process.execPath, [roomy, resolve('node_modules', program), ...args, resolve(folder)], {
    cwd,
    env: { ...process.env, NODE_ENV: 'production', TMPDIR, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let said = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part: Buffer) => (said += part.toString()));
  const tidy = () => {
    child.kill('SIGKILL');
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  };
  process.once('exit', tidy); // when nobody waits for it any more
  const code = await new Promise<number | null>((done, fail) => child.on('error', fail).on('close', done));
  process.off('exit', tidy);
  if (code !== 0) throw new Error(`${what} failed.\n${said}`);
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
