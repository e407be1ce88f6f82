import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

const SOURCES = ['src', 'assets', 'public', 'app.json', 'app.config.js', 'metro.config.js', 'package-lock.json'];

export type Target = 'web' | 'android';

/** Bundles the app into `dist/<target>`, unless nothing has changed since the last time. Resolves to that folder. */
export async function builtApp(target: Target, say: (line: string) => void): Promise<string> {
  const folder = join('dist', target);
  const mark = join('.local', `built-${target}`);
  const now = await fingerprint();
  if (existsSync(folder) && (await readFile(mark, 'utf8').catch(() => '')) === now) return folder;
  say(`Bundling the app for ${target === 'web' ? 'the browser' : 'Android'} …`);
  await expoExport(target, folder);
  await mkdir('.local', { recursive: true });
  await writeFile(mark, now);
  return folder;
}

/** Changes with every source file and every setting that ends up in the bundle. */
async function fingerprint(): Promise<string> {
  const hash = createHash('sha256').update(process.version);
  const settings = Object.entries(process.env).filter(([name]) => /^(VELMORA|EXPO_PUBLIC)_/.test(name));
  hash.update(JSON.stringify(settings.sort()));
  for (const source of SOURCES) {
    if (!existsSync(source)) continue;
    const files = (await stat(source)).isDirectory()
      ? (await readdir(source, { recursive: true, withFileTypes: true }))
          .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
          .map((entry) => join(entry.parentPath, entry.name))
          .sort()
      : [source];
    for (const file of files) hash.update(file).update(await readFile(file));
  }
  return hash.digest('hex');
}

function expoExport(target: Target, folder: string): Promise<void> {
  const child = spawn(
    process.execPath,
    ['node_modules/expo/bin/cli', 'export', '--platform', target, '--output-dir', folder],
    {
      env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
      stdio: ['ignore', 'pipe', 'pipe'],
    },
  );
  let said = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part: Buffer) => (said += part.toString()));
  return new Promise((resolve, reject) => {
    child.on('error', reject);
    child.on('close', (code) => (code === 0 ? resolve() : reject(new Error(`The ${target} bundle failed.\n${said}`))));
  });
}
