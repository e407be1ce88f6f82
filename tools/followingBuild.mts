import { rmSync } from 'node:fs';
import { build, type Rolldown } from 'vite';

// Builds the app into the named folder, and again after every change to its source. Whoever started it hears of each.

const [, , folder = ''] = process.argv;
rmSync(folder, { recursive: true, force: true });
const watcher = (await build({
  // An open page may still ask for scripts of the build before.
  build: { outDir: folder, emptyOutDir: false, watch: {} },
  logLevel: 'error',
})) as Rolldown.RolldownWatcher;
watcher.on('event', (event) => {
  if (event.code === 'ERROR') console.error(event.error.message);
  if (event.code !== 'BUNDLE_END') return;
  void event.result.close();
  process.send?.('built');
});
process.on('disconnect', () => process.exit());
