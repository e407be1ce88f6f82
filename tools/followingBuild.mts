import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { build, type Plugin, type Rolldown } from 'vite';

// Builds the app into the named folder, and again after every change to its source. Whoever started it hears of each.

// It lives as long as whoever started it, who may have ended while all this was loaded.
process.on('disconnect', () => process.exit());
if (!process.connected) process.exit();

/** Tells whoever started it, unless they have ended in this moment. */
const tell = (fault: string | null) => void (process.connected && process.send?.(fault));

const [, , folder = ''] = process.argv;
rmSync(folder, { recursive: true, force: true });

/** An open page may still ask for scripts of the build before. Those of older ones go. */
const lastTwo: Plugin = { name: 'last-two', writeBundle: (_options, bundle) => keep(Object.keys(bundle)) };
let builds: string[][] = [];
function keep(newest: string[]) {
  const kept = new Set([...newest, ...(builds.at(-1) ?? [])]);
  for (const file of builds.flat()) if (!kept.has(file)) rmSync(join(folder, file), { force: true });
  builds = [...builds.slice(-1), newest];
}

const watcher = (await build({
  build: {
    outDir: folder,
    emptyOutDir: false,
    watch: {},
    // An error names its component and line.
    minify: false,
    sourcemap: true,
  },
  plugins: [lastTwo],
  logLevel: 'error',
})) as Rolldown.RolldownWatcher;
watcher.on('event', (event) => {
  if (event.code === 'ERROR') {
    console.error(event.error.message);
    tell(event.error.message);
  }
  if (event.code !== 'BUNDLE_END') return;
  void event.result.close();
  tell(null);
});
