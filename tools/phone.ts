import { spawnSync } from 'node:child_process';
import { appendFileSync, chmodSync, existsSync, mkdirSync, readFileSync } from 'node:fs';
import { dirname, isAbsolute, join, relative, resolve } from 'node:path';
import { createInterface } from 'node:readline/promises';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';

const USAGE = `npm run phone -- [--site | --update]

Makes the app for Android phones. Asks once for what it needs and keeps it in .env, prepares the folder android, and
builds the app there when ANDROID_HOME names Android's own tools.

  --site    the web site that goes with it: the app for browsers, and the pages that invitations and the store need, as
            files for any static host in dist/site
  --update  for phones that have the app already: bundles its scripts alone, with the same settings, into dist/update`;

type Need = {
  name: string;
  asks: string;
  /** Why a value can't be taken. */
  refuses(value: string): string | false;
};

/** What a build can't do without. */
export const needs: Need[] = [
  {
    name: 'VELMORA_SITE',
    asks: 'The host of your web site, as in "velmora.example". Invitations lead there',
    refuses: (value) => !/^([a-z\d-]+\.)+[a-z\d-]+$/.test(value) && 'That is no host.',
  },
  {
    name: 'VELMORA_SUPABASE_URL',
    asks: 'The address of your Supabase project',
    refuses: (value) => !(value.startsWith('https://') && URL.canParse(value)) && 'It begins with https://.',
  },
  {
    name: 'VELMORA_SUPABASE_ANON_KEY',
    asks: 'Its publishable key',
    refuses: (value) => value.startsWith('sb_secret_') && 'That is the secret one, which no phone may have.',
  },
  {
    name: 'VELMORA_GOOGLE_SERVICES_FILE',
    asks: 'The file google-services.json of your Firebase project, for pushes',
    refuses(value) {
      if (!existsSync(value)) return 'There is no such file.';
      const isForApp = readFileSync(value, 'utf8').includes(`"${packageName()}"`);
      return !isForApp && `It is for another app than ${packageName()}.`;
    },
  },
  {
    name: 'VELMORA_KEYSTORE',
    asks: 'The file with the key that signs your app, outside of this folder. It is made when there is none',
    refuses(value) {
      if (!isAbsolute(value)) return 'Name it from the root on, as in /home/ada/velmora.jks.';
      const way = relative(resolve('.'), value);
      return !way.startsWith('..') && !isAbsolute(way) && 'That is in this folder, where it could be published.';
    },
  },
  {
    name: 'VELMORA_KEYSTORE_PASSWORD',
    asks: 'Its password, of six characters or more',
    refuses: (value) => value.length < 6 && 'That is too short.',
  },
];

const packageName = () =>
  (JSON.parse(readFileSync('app.json', 'utf8')) as { expo: { android: { package: string } } }).expo.android.package;

/** What is missing or can't be taken, a line each. */
export function faultsOf(env: Record<string, string | undefined>): string[] {
  return needs.flatMap(({ name, asks, refuses }) => {
    const value = env[name];
    if (!value) return [`${name}: ${asks}.`];
    const fault = refuses(value);
    return fault ? [`${name}: ${fault}`] : [];
  });
}

function keep(name: string, value: string) {
  process.env[name] = value;
  appendFileSync('.env', `${name}=${JSON.stringify(value)}\n`);
  chmodSync('.env', 0o600);
}

async function askForMissing() {
  const input = createInterface({ input: process.stdin, output: process.stderr });
  for (const { name, asks, refuses } of needs) {
    let fault: string | false = process.env[name] ? refuses(process.env[name]) : '';
    while (fault !== false) {
      if (fault) console.error(fault);
      const value = (await input.question(`${asks}: `)).trim();
      fault = value ? refuses(value) : '';
      if (fault === false) keep(name, value);
    }
  }
  input.close();
}

/** Runs a program to its end. What it says is shown, unless it is wanted. */
function run(program: string, args: string[], { cwd = '.', isWanted = false } = {}): string {
  const stdio = isWanted ? 'pipe' : ('inherit' as const);
  const { status, error, stdout, stderr } = spawnSync(program, args, { cwd, stdio, encoding: 'utf8' });
  if (error) throw new Error(`${program} could not be started: ${error.message}`);
  if (status !== 0) throw new Error(`${program} failed. ${isWanted ? stdout + stderr : ''}`);
  return stdout ?? '';
}

const expo = (...args: string[]) => run(process.execPath, [join('node_modules', 'expo', 'bin', 'cli'), ...args]);

/** Makes the key when there is none, and keeps what the web site tells of it. */
function prepareKey(file: string) {
  const as = ['-keystore', file, '-alias', 'velmora', '-storepass:env', 'VELMORA_KEYSTORE_PASSWORD'];
  if (!existsSync(file)) {
    mkdirSync(dirname(file), { recursive: true });
    const kind = ['-storetype', 'PKCS12', '-keyalg', 'RSA', '-keysize', '4096', '-validity', '10000'];
    run('keytool', ['-genkeypair', ...as, ...kind, '-dname', 'CN=Velmora'], { isWanted: true });
    console.log(`Made the key ${file}. Keep it and its password: without them no phone ever takes an update.`);
  }
  const print = /SHA-?256: *((?:[\dA-F]{2}:){31}[\dA-F]{2})/.exec(
    run('keytool', ['-list', '-v', ...as], { isWanted: true }),
  );
  if (!print?.[1]) throw new Error(`${file} holds no key named velmora.`);
  if (process.env.VELMORA_ANDROID_CERT_SHA256 !== print[1]) keep('VELMORA_ANDROID_CERT_SHA256', print[1]);
}

async function main() {
  const flag = { type: 'boolean' } as const;
  const { help, site, update } = parseArgs({ options: { help: flag, site: flag, update: flag } }).values;
  if (help) return console.log(USAGE);
  if (existsSync('.env')) process.loadEnvFile('.env');
  if (process.stdin.isTTY) await askForMissing();
  const faults = faultsOf(process.env);
  if (faults.length > 0) throw new Error(`These are missing in the environment or in .env:\n${faults.join('\n')}`);
  process.env.VELMORA_VARIANT = 'production';
  process.env.VELMORA_VERSION_CODE = String(Math.floor(Date.now() / 60_000)); // rises by itself
  if (update) {
    expo('export', '--platform', 'android', '--output-dir', 'dist/update');
    return console.log('The update is in dist/update.');
  }
  prepareKey(process.env.VELMORA_KEYSTORE ?? '');
  if (site) {
    run(process.execPath, [join('node_modules', 'vite', 'bin', 'vite.js'), 'build', '--outDir', 'dist/site']);
    return console.log('The web site is in dist/site.');
  }
  expo('prebuild', '--platform', 'android', '--clean', '--no-install');
  if (!existsSync(process.env.ANDROID_HOME ?? '')) {
    return console.log('The folder android is ready. To build it here, install Android Studio and set ANDROID_HOME.');
  }
  run(resolve('android', 'gradlew'), ['assembleRelease', 'bundleRelease'], { cwd: 'android' });
  console.log(`For phones   android/app/build/outputs/apk/release/app-release.apk
For the store  android/app/build/outputs/bundle/release/app-release.aab`);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  main().catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
}
