import { spawn } from 'node:child_process';
import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism, tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { stripVTControlCharacters } from 'node:util';
import { createTurns } from '../src/turns';
import { createHeldPictures } from './heldPictures';
import { installBrowser, installWindowless } from './installBrowser';
import { LAST_BEGUN } from './lastBegun';

const USAGE = `npm test

Says whether everything is sound. It takes no flags; one kind of tests alone runs with

  npx vitest run --project plain WORD     (see README.md)`;

/** How many things held and how many did not, what to read in that case, and how long it only waited for its turn. */
type Outcome = { passed: number; failed: number; said: string; waitedMs?: number };

/** Many times what the slowest part takes. Only what hangs is stopped. */
const PATIENCE_MIN = 12;
/** A journey waits for half of its time, for its people or for a clock: more of them run than there are cores. */
const JOURNEYS = String(Math.ceil(availableParallelism() * 1.5));
const BIN = join('node_modules', '.bin');
/** Everything that the tests leave lying about lies here, and goes with it. */
const scratch = mkdtempSync(join(tmpdir(), 'velmora-test-'));
const running = new Map<number, Promise<unknown>>();
const totals = { passed: 0, failed: 0 };
let interrupted = false;

/** How the runner calls a test that took too long. */
const inWords = (text: string) => text.replaceAll('Error: STACK_TRACE_ERROR', 'It took too long, and was stopped.');
const literally = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
const indented = (text: string) => text.replace(/^(?=.)/gm, '    ');

/** Does one part of the work and prints how it went. Answers whether all is well. */
async function check(name: string, work: Promise<Outcome>): Promise<boolean> {
  const began = performance.now();
  const { passed, failed, said, waitedMs = 0 } = await work;
  totals.passed += passed;
  totals.failed += failed;
  const count = passed + failed > 1 ? ` (${passed} of ${passed + failed})` : '';
  const seconds = ((performance.now() - began - waitedMs) / 1000).toFixed(1);
  console.log(`${failed === 0 ? '✓' : '✗'} ${name}${count}, ${seconds} s`);
  if (failed > 0) console.log(indented(said.trim()));
  return failed === 0;
}

const mendedBy = (command: string) => (outcome: Outcome) => ({ ...outcome, said: `${outcome.said}\nRun: ${command}` });

async function run(program: string, args: readonly string[], hear = (_said: string) => {}): Promise<Outcome> {
  const env = { ...process.env, TMPDIR: scratch, NO_COLOR: '1', VITE_CONFIG_NATIVE_IGNORE_WARNING: 'true' };
  // In a group of its own, so that whatever it started and forgot can be ended too.
  const child = spawn(join(BIN, program), args, { env, stdio: ['ignore', 'pipe', 'pipe'], detached: true });
  let said = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream.on('data', (part: Buffer) => {
      said += part.toString();
      hear(said);
    });
  }
  const { pid } = child;
  const code = new Promise<number | null>((resolve) => {
    child.on('error', (error) => {
      said += error.message;
      resolve(1);
    });
    child.on('exit', () => pid && endGroup(pid, 'SIGKILL'));
    child.on('close', resolve);
  });
  if (pid) running.set(pid, code);
  const patience = setTimeout(() => {
    said += `\nIt was stopped after ${PATIENCE_MIN} minutes.`;
    if (pid) endGroup(pid, 'SIGKILL');
  }, PATIENCE_MIN * 60_000);
  const ok = (await code) === 0;
  clearTimeout(patience);
  if (pid) running.delete(pid);
  if (interrupted) await new Promise(() => {}); // nothing more is begun or said
  return { passed: Number(ok), failed: Number(!ok), said: inWords(stripVTControlCharacters(said)) };
}

function endGroup(pid: number, signal: NodeJS.Signals) {
  try {
    process.kill(-pid, signal);
  } catch {
    // nobody is left in it
  }
}

type Report = {
  numPassedTests: number;
  testResults: {
    name: string;
    status: string;
    message: string;
    assertionResults: { status: string; title: string; fullName: string; failureMessages: string[] }[];
  }[];
};

type FileReport = Report['testResults'][number];
const hasFailedTest = ({ assertionResults }: FileReport) => assertionResults.some(({ status }) => status === 'failed');
/** After its browser has crashed, the runner also calls those files passed that never ran, or only in part. */
const hasPassed = ({ status, assertionResults }: FileReport) =>
  status === 'passed' && assertionResults.length > 0 && assertionResults.every((test) => test.status !== 'pending');

/** Why a file failed; nothing when it didn't run to its end. */
function reasonOf({ message, assertionResults }: FileReport) {
  const failed = assertionResults.find(({ status }) => status === 'failed');
  return failed ? `${failed.title}: ${failed.failureMessages[0]}` : message;
}

/** What failed among others runs once more when all else has run, one kind after the other. */
const onceMore = createTurns();
let beginAgain = () => {};
void onceMore(() => new Promise<void>((resolve) => (beginAgain = resolve)));

type Choice = { files?: string[]; names?: string[] };

/** Runs tests once, in this share of the machine's cores or in so many processes. `hear` takes all that was said so far. */
async function runTests(
  cores: string,
  projects: string[],
  { files = [], names = [] }: Choice = {},
  hear?: (said: string) => void,
) {
  const results = join(scratch, `${projects[0]}.json`);
  rmSync(results, { force: true });
  const args = [
    'run',
    `--maxWorkers=${cores}`,
    '--silent=passed-only',
    '--reporter=dot',
    '--reporter=json',
    '--reporter=./tools/lastBegun.ts',
    `--outputFile.json=${results}`,
    ...projects.map((project) => `--project=${project}`),
    ...(files.length > 0 ? ['--isolate', ...files] : []),
    ...(names.length > 0 ? [`--testNamePattern=^(${names.map(literally).join('|')})$`] : []),
  ];
  const { failed, said } = await run('vitest', args, hear);
  const { numPassedTests: passed, testResults }: Report = existsSync(results)
    ? JSON.parse(readFileSync(results, 'utf8'))
    : { numPassedTests: 0, testResults: [] };
  const failures = testResults.filter((file) => !hasPassed(file));
  const unstarted = [...said.matchAll(/Failed to start \w+ worker for test files (.+)\.$/gm)].flatMap(
    ([, file]) => file ?? [],
  );
  const missed = [...new Set([...failures.map(({ name }) => name), ...unstarted])];
  // A file that can't be loaded, or never ran, has no failed test, and is one failure all the same.
  const count = failures
    .map((file) => file.assertionResults.filter(({ status }) => status === 'failed').length || 1)
    .reduce((sum, some) => sum + some, 0);
  const sound = testResults.filter(hasPassed).map(({ name }) => relative('.', name));
  const told = said.replace(/^JSON report written.*\n/m, '').replace(`${LAST_BEGUN}\n`, '');
  return { passed, failed: failed && Math.max(count, 1), said: told, missed, failures, sound };
}

/**
 * Begins the tests of some of the projects of `vitest.config.mts`. Most files share a page or a process, which saves half
 * of the time. What fails there runs once more in its own, on a calmer machine, and that counts.
 */
function tests(name: string, cores: string, projects: string[], onDone = (_sound: string[]) => {}) {
  let tellLastBegun = () => {};
  const lastBegun = new Promise<void>((resolve) => (tellLastBegun = resolve));
  const first = runTests(cores, projects, {}, (said) => said.includes(LAST_BEGUN) && tellLastBegun());
  async function outcome(): Promise<Outcome> {
    const { missed, failures, ...result } = await first;
    if (missed.length === 0) {
      onDone(result.sound);
      return result;
    }
    const explained = failures.filter(reasonOf);
    for (const file of explained) {
      console.log(`  Failed, and runs once more when all else has run: ${relative('.', file.name)}`);
      console.log(indented(inWords(stripVTControlCharacters(reasonOf(file))).slice(0, 600)));
    }
    if (missed.length > explained.length) {
      console.log(`  ${name} broke off. Files that run once more: ${missed.length - explained.length}`);
      console.log(indented((result.said.match(/^.*Error: .*/gm) ?? []).join('\n').slice(0, 600)));
    }
    const began = performance.now();
    return onceMore(async () => {
      const waitedMs = performance.now() - began;
      const ran = failures.flatMap((file) => file.assertionResults);
      const names = ran.filter(({ status }) => status !== 'passed').map(({ fullName }) => fullName);
      // A journey needs none of the others, and takes long. Elsewhere tests of a file may count on those before them.
      const isAlone = projects.includes('e2e') && failures.length === missed.length && failures.every(hasFailedTest);
      const again = await runTests(cores, projects, { files: missed, names: isAlone ? names : [] });
      const counted = isAlone ? 0 : ran.filter(({ status }) => status === 'passed').length;
      const passed = result.passed - counted + again.passed;
      onDone([...result.sound, ...again.sound]);
      return { ...again, passed, waitedMs };
    });
  }
  return {
    /** No file waits any more, and most cores will soon have nothing to do. */
    lastBegun: Promise.race([lastBegun, first]),
    /** All have run, some perhaps to run once more. */
    allRun: first,
    done: check(name, outcome()),
  };
}

/** With those pictures alone that may have changed since they last held. */
function components() {
  const pictures = createHeldPictures();
  const { held } = pictures;
  if (held.length > 0) console.log(`  ${held.length} files of pictures are as they were when they last held`);
  process.env.HELD_PICTURES = held.join();
  return tests('Components', '100%', ['components'], pictures.note);
}

async function main() {
  chmodSync(scratch, 0o711); // Postgres has its folder in it and runs as somebody else
  process.once('exit', () => {
    for (const pid of running.keys()) endGroup(pid, 'SIGKILL');
    rmSync(scratch, { recursive: true, force: true, maxRetries: 10 });
  });
  if (process.argv.length > 2) {
    console.log(USAGE);
    process.exit(process.argv.includes('--help') ? 0 : 2);
  }
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.once(signal, async () => {
      interrupted = true;
      for (const pid of running.keys()) endGroup(pid, 'SIGTERM');
      await Promise.race([Promise.all(running.values()), sleep(5_000)]);
      process.exit(130);
    });
  }
  installBrowser();
  const windowless = installWindowless();
  const kinds: ReturnType<typeof tests>[] = [];
  const begin = (kind: ReturnType<typeof tests>) => (kinds.push(kind), kind);

  /** What would leave most cores idle runs beside the rest. */
  async function aside() {
    if (await check('Bundle for Android', run('tsx', ['tools/builtApp.ts', 'android'])))
      await begin(tests('The app on a phone', '25%', ['phone'])).allRun;
    await windowless; // which may bring a newer browser
    await begin(tests('Components with modules of their own', '25%', ['components-fresh'])).allRun;
  }
  const asideDone = aside();
  const checks = [
    check('Types, phone', run('tsc', ['--noEmit'])),
    check('Types, browser', run('tsc', ['--noEmit', '-p', 'tsconfig.web.json'])),
    check('Types, server functions', run('tsc', ['--noEmit', '-p', 'supabase/functions'])),
    check('Linter', run('oxlint', [])),
    check('Formatting', run('oxfmt', ['--check', '.']).then(mendedBy('npx oxfmt'))),
    check('Row types match the migrations', run('tsx', ['tools/rowTypes.ts', '--check'])),
  ];
  const built = check('Bundle for the browser', run('tsx', ['tools/builtApp.ts', 'web']));
  await begin(tests('Plain code, backend and SQL', '100%', ['plain', 'plain-fresh', 'postgres'])).lastBegun;
  await windowless;
  if (await built) await begin(tests('The whole app', JOURNEYS, ['e2e'])).lastBegun;
  begin(components());
  await Promise.all([asideDone, ...checks]);
  await Promise.all(kinds.map(({ allRun }) => allRun));
  beginAgain();
  await Promise.all(kinds.map(({ done }) => done));
  console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
  process.exitCode = totals.failed === 0 ? 0 : 1;
}

void main();
