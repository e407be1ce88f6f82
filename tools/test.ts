import { spawn, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { builtApp } from './builtApp';
import { chromiumPath } from './chromium.mts';
import { postgresPrograms, startPostgres } from './postgres';

/** One thing that must hold. Says how many tests passed and failed, and what to read when some failed. */
type Outcome = { passed: number; failed: number; said: string };

const totals = { passed: 0, failed: 0 };

async function check(name: string, work: () => Promise<Outcome>): Promise<boolean> {
  const began = Date.now();
  const outcome = await work().catch((error: unknown) => ({ passed: 0, failed: 1, said: String(error) }));
  totals.passed += outcome.passed;
  totals.failed += outcome.failed;
  const seconds = ((Date.now() - began) / 1000).toFixed(1);
  const count = outcome.passed + outcome.failed > 1 ? ` (${outcome.passed} of ${outcome.passed + outcome.failed})` : '';
  console.log(`${outcome.failed === 0 ? '✓' : '✗'} ${name}${count}, ${seconds} s`);
  if (outcome.failed > 0) console.log(outcome.said.trimEnd().replace(/^/gm, '    '));
  return outcome.failed === 0;
}

function run(
  program: string,
  args: string[],
  env: Record<string, string> = {},
): Promise<{ code: number; said: string }> {
  const child = spawn(program, args, { env: { ...process.env, ...env }, stdio: ['ignore', 'pipe', 'pipe'] });
  let said = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part: Buffer) => (said += part.toString()));
  return new Promise((resolve) => {
    child.on('error', (error) => resolve({ code: 1, said: error.message }));
    child.on('close', (code) => resolve({ code: code ?? 1, said }));
  });
}

const command =
  (tool: string, ...args: string[]) =>
  async (): Promise<Outcome> => {
    const { code, said } = await run(join('node_modules', '.bin', tool), args);
    return { passed: Number(code === 0), failed: Number(code !== 0), said };
  };

const bundle = (target: 'web' | 'android') => async (): Promise<Outcome> => {
  await builtApp(target, () => {});
  return { passed: 1, failed: 0, said: '' };
};

const vitest =
  (projects: string[], env: Record<string, string> = {}, files: string[] = []) =>
  async (): Promise<Outcome> => {
    const folder = await mkdtemp(join(tmpdir(), 'velmora-results-'));
    const results = join(folder, 'results.json');
    const args = ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${results}`, ...files];
    const { code, said } = await run(
      join('node_modules', '.bin', 'vitest'),
      [...args, ...projects.map((project) => `--project=${project}`)],
      { NO_COLOR: '1', VITE_CONFIG_NATIVE_IGNORE_WARNING: 'true', ...env },
    );
    const text = await readFile(results, 'utf8').catch(() => '{}');
    await rm(folder, { recursive: true, force: true });
    const { numPassedTests = 0, numFailedTests = 0 } = JSON.parse(text) as Record<string, number | undefined>;
    // A file that can't even be loaded has no failed test, and still fails the run.
    return { passed: numPassedTests, failed: code === 0 ? 0 : Math.max(numFailedTests, 1), said };
  };

/** The browser and the database server that the tests run against. Root may install them; others are told how. */
function installTools() {
  const missing = [...(chromiumPath() ? [] : ['chromium']), ...(postgresPrograms() ? [] : ['postgresql'])];
  if (missing.length === 0) return;
  const install = `apt-get install -y ${missing.join(' ')}`;
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    console.error(`The tests need ${missing.join(' and ')}. On Debian: sudo ${install}`);
    process.exit(1);
  }
  console.log(`Installing ${missing.join(' and ')} …`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const { status, stderr } = spawnSync('sh', ['-c', `apt-get update -q && ${install}`], { env, encoding: 'utf8' });
  if (status !== 0) {
    console.error(`Could not install ${missing.join(' and ')}:\n${stderr}`);
    process.exit(1);
  }
}

async function main() {
  installTools();
  await Promise.all([
    check('Types, phone', command('tsc', '--noEmit')),
    check('Types, browser', command('tsc', '--noEmit', '-p', 'tsconfig.web.json')),
    check('Types, server functions', command('tsc', '--noEmit', '-p', 'supabase/functions')),
    check('Linter', command('oxlint')),
    check('Formatting', command('oxfmt', '--check', '.')),
    check('Row types match the migrations', command('tsx', 'tools/rowTypes.ts', '--check')),
  ]);
  const web = await check('Bundle for the browser', bundle('web'));
  const server = await startPostgres();
  try {
    await check('Plain code and the backend', vitest(['plain', 'sql']));
    await check(
      'The backend on a Postgres server',
      vitest(['plain', 'sql'], { VELMORA_TEST_DATABASE: server.address }, ['local/', 'supabase/']),
    );
  } finally {
    server.stop();
  }
  await check('Components', vitest(['components']));
  if (web) await check('The whole app', vitest(['e2e']));
  await check('Bundle for Android', bundle('android'));
  console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
  process.exit(totals.failed === 0 ? 0 : 1);
}

void main();
