import { build, type Rolldown } from 'vite';
import type { Backend } from '../local/backend';
import { otherOrigin } from '../local/framePage';
import { stageBuild } from '../tools/browserBuild.mts';

const bundled = new Map<string, Promise<string>>();

/** A page made of some of the app's modules. It is told the address and key of its backend, like every page it serves. */
export async function ownPage(entry: string, { url, anonKey }: Pick<Backend, 'url' | 'anonKey'>): Promise<string> {
  const script = bundled.get(entry) ?? bundle(entry);
  bundled.set(entry, script);
  const config = JSON.stringify({ supabaseUrl: url, supabaseAnonKey: anonKey, playerOrigin: otherOrigin(url) });
  return `<!doctype html>
    <script type="application/json" id="velmora-config">${config}</script>
    <body><script type="module">${await script}</script></body>`;
}

async function bundle(entry: string): Promise<string> {
  const { output } = (await build({
    ...stageBuild,
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      rolldownOptions: { ...stageBuild.build.rolldownOptions, input: entry, output: { codeSplitting: false } },
    },
  })) as Rolldown.RolldownOutput;
  return output[0].code.replaceAll('</script', '<\\/script');
}
