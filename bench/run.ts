import { spawnSync } from 'node:child_process';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { installBrowser } from '../tools/installBrowser';
import { soon } from './soon';

/** What was measured, against something measured in the same run; the ratio is what tells, on any machine. */
export type Row = {
  name: string;
  ours: number;
  against: string;
  theirs: number;
  unit:
    | 'ms'
    | 'kB'
    | 'requests'
    | 'per second'
    | 'components'
    | 'pictures'
    | 'lines'
    | 'elements'
    | 'listeners'
    | 'views';
};
export type Measure = (add: (row: Row) => void) => Promise<void>;

const MINUTES = 20;

/** Prints what must be fast: every file of `rows/`, or those named on the command line. */
async function main() {
  const folder = join(__dirname, 'rows');
  const names = (await readdir(folder)).map((file) => file.replace(/\.ts$/, '')).sort();
  const wanted = process.argv.slice(2);
  if (!wanted.every((name) => names.includes(name))) return console.log(`npm run bench -- [${names.join('] [')}]`);
  installBrowser();
  const [name, ...others] = wanted.length > 0 ? wanted : names;
  if (name && others.length === 0) return measureOne(name, join(folder, `${name}.ts`));
  // Each in a process of its own: what a failed one leaves running would slow the next.
  const failed = [name, ...others].filter((each = '') => {
    const { status } = spawnSync(process.execPath, ['tools/run.mjs', 'bench/run.ts', each], { stdio: 'inherit' });
    return status !== 0; // null when it was killed
  });
  if (failed.length > 0) console.error(`Not measured to the end: ${failed.join(', ')}`);
  process.exit(failed.length > 0 ? 1 : 0);
}

async function measureOne(name: string, file: string) {
  try {
    const { measure } = (await import(pathToFileURL(file).href)) as { measure: Measure };
    await soon(
      `the end of ${name}`,
      measure((row) => console.log(lineOf(row))),
      MINUTES * 60,
    );
    process.exit(0);
  } catch (error) {
    console.error(`${name}:`, error);
    process.exit(1);
  }
}

function lineOf({ name, ours, against, theirs, unit }: Row): string {
  const ratio = unit === 'per second' ? theirs / ours : ours / theirs;
  const [a, b] = [ours, theirs].map((value) => `${Number(value.toPrecision(3))} ${unit}`);
  return `${ratio.toFixed(2).padStart(6)} times  ${name}: ${a}; ${against}: ${b}`;
}

void main();
