/*
 * Turns the settings in the environment and in .env into an Android app, a web site or an update
 * of the scripts alone. Each setting is described once, with the check that can refuse it; asking
 * at a terminal and reporting faults both work from that list. Once all settings pass, the run
 * sets variables that the programs it starts inherit, mends the packages and then takes one of
 * three ways. Paths are relative, so it has to be started in the root of the project. Failures are
 * thrown and end up as one message and exit code 1.
 */
import { spawnSync } from 'node:child_process';
import { appendFileSync, chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, isAbsolute, join, relative, resolve } from 'node:path';
import { createInterface } from 'node:readline/promises';
import { fileURLToPath } from 'node:url';
import { parseEnv } from 'node:util';
import { readFlags } from './flags';

const USAGE = `npm run phone -- [--site | --update]

Makes the app for Android phones. Asks once for what it needs and keeps it in .env, prepares the folder android, and
builds the app there when ANDROID_HOME names Android's own tools. JAVA_HOME names a JDK 17.

  --site    the web site that goes with it: the app for browsers, and the pages that invitations and the store need, as
            files for any static host in dist/site
  --update  for phones that have the app already: bundles its scripts alone into dist/update. What
            the service that hands them out has to say of them stands there in expoConfig.json`;

/**
 * `refuses` answers false for a value that can be taken and otherwise the sentence to show. Its
 * callers deal with empty values first, so it needn't.
 */
type Need = {
  name: string;
  asks: string;
  /** Needed for the key and what it signs, but not for scripts or a site that knows the key's print. */
  isForKey?: true;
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
      // The name is sought with its quotes, so a longer one such as `com.velmora.app.debug`
      // doesn't pass for it, and the spacing of the JSON doesn't matter.
      const isForApp = readFileSync(value, 'utf8').includes(`"${packageName()}"`);
      return !isForApp && `It is for another app than ${packageName()}.`;
    },
  },
  {
    name: 'JAVA_HOME',
    isForKey: true,
    asks: 'The folder of a JDK 17. The Java of Android Studio is too new for React Native',
    refuses(value) {
      const { error, stdout } = spawnSync(join(value, 'bin', 'javac'), ['-version'], { encoding: 'utf8' });
      if (error) return 'There is no JDK in that folder.';
      // The word boundary takes `javac 17.0.15` but not `javac 170`.
      return !/^javac 17\b/.test(stdout) && `That is not a JDK 17 but ${stdout.trim()}.`;
    },
  },
  {
    name: 'VELMORA_KEYSTORE',
    isForKey: true,
    asks: 'The file with the key that signs your app, outside of this folder. It is made when there is none',
    refuses(value) {
      if (!isAbsolute(value)) return 'Name it from the root on, as in /home/ada/velmora.jks.';
      const way = relative(resolve('.'), value);
      // From /home/ada/app, the file /home/ada/velmora.jks is `../velmora.jks` and passes, while
      // /home/ada/app/velmora.jks is `velmora.jks` and doesn't. On Windows the way to another
      // drive stays absolute, which is outside as well.
      return !way.startsWith('..') && !isAbsolute(way) && 'That is in this folder, where it could be published.';
    },
  },
  {
    name: 'VELMORA_KEYSTORE_PASSWORD',
    isForKey: true,
    asks: 'Its password, of six characters or more',
    refuses: (value) => value.length < 6 && 'That is too short.',
  },
];

const packageName = () =>
  (JSON.parse(readFileSync('app.json', 'utf8')) as { expo: { android: { package: string } } }).expo.android.package;

/** What is missing or can't be taken, a line each. */
export function faultsOf(env: Record<string, string | undefined>, needed = needs): string[] {
  return needed.flatMap(({ name, asks, refuses }) => {
    const value = env[name];
    // An empty value counts as missing, and then its check isn't run.
    if (!value) return [`${name}: ${asks}.`];
    const fault = refuses(value);
    return fault ? [`${name}: ${fault}`] : [];
  });
}

/** How .env reads the value back: between quotes that it doesn't hold, because an escape would become part of it. */
export const settingLine = (name: string, value: string): string | undefined =>
  ["'", '`', '"'].map((quote) => `${name}=${quote}${value}${quote}`).find((line) => parseEnv(line)[name] === value);

/** Notes a setting for the next time, or says why it can't be. */
function keep(name: string, value: string): string | false {
  const line = settingLine(name, value);
  if (!line) return 'That holds all three kinds of quotes, so it could not be kept.';
  const before = existsSync('.env') ? readFileSync('.env', 'utf8') : '';
  // Ends an open last line first, or the setting would become part of it. Earlier lines of the
  // same name stay, but the last one counts when the file is read.
  appendFileSync('.env', `${/[^\n]$/.test(before) ? '\n' : ''}${line}\n`);
  // The password of the key may stand in it, so only the owner may read it.
  chmodSync('.env', 0o600);
  // The rest of this run, and the programs it starts, see the value without reading .env again.
  process.env[name] = value;
  return false;
}

async function askForMissing(needed: Need[]) {
  const input = createInterface({ input: process.stdin, output: process.stderr });
  for (const { name, asks, refuses } of needed) {
    // Three states: false ends the loop, a text is shown before asking, and '' asks without a
    // complaint. A value that is there but refused is therefore explained and asked for anew.
    let fault: string | false = process.env[name] ? refuses(process.env[name]) : '';
    while (fault !== false) {
      if (fault) console.error(fault);
      const value = (await input.question(`${asks}: `)).trim();
      // Only an accepted value reaches `keep`, which can still refuse it for its quotes; then the
      // question comes again.
      fault = value ? refuses(value) || keep(name, value) : '';
    }
  }
  input.close();
}

/** Runs a program to its end. What it says is shown, unless it is wanted. */
function run(program: string, args: string[], { cwd = '.', isWanted = false, shell = false } = {}): string {
  const stdio = isWanted ? 'pipe' : ('inherit' as const);
  const { status, error, stdout, stderr } = spawnSync(program, args, { cwd, stdio, shell, encoding: 'utf8' });
  if (error) throw new Error(`${program} could not be started: ${error.message}`);
  // A program ended by a signal has the status null and so counts as failed too. What it wrote is
  // added only when it was captured, since otherwise it has been shown already.
  if (status !== 0) throw new Error(`${program} failed. ${isWanted ? stdout + stderr : ''}`);
  return stdout ?? '';
}

/**
 * Started through Node itself, these need no shell, and Node finds `cli.js` where the name lacks
 * its ending.
 */
const cliOf = (name: string) => join('node_modules', name, 'bin', 'cli');
const expo = (...args: string[]) => run(process.execPath, [cliOf('expo'), ...args]);
const ask = (name: string, ...args: string[]) =>
  JSON.parse(run(process.execPath, [cliOf(name), ...args], { isWanted: true }));

/** Makes the key when there is none, and keeps what the web site tells of it, beside the prints that are there. */
function prepareKey(file: string) {
  const keytool = join(process.env.JAVA_HOME ?? '', 'bin', 'keytool');
  // `-storepass:env` hands over the name of the variable, so the password doesn't show among the
  // arguments of the process. It must be in process.env by now, whether it came from there, from
  // .env or from an answer.
  const as = ['-keystore', file, '-alias', 'velmora', '-storepass:env', 'VELMORA_KEYSTORE_PASSWORD'];
  if (!existsSync(file)) {
    mkdirSync(dirname(file), { recursive: true });
    const kind = ['-storetype', 'PKCS12', '-keyalg', 'RSA', '-keysize', '4096', '-validity', '10000'];
    run(keytool, ['-genkeypair', ...as, ...kind, '-dname', 'CN=Velmora'], { isWanted: true });
    console.log(`Made the key ${file}. Keep it and its password: without them no phone ever takes an update.`);
  }
  // 31 pairs with a colon and one without make the 32 bytes of a SHA-256.
  const print = /SHA-?256: *((?:[\dA-F]{2}:){31}[\dA-F]{2})/.exec(
    run(keytool, ['-list', '-v', ...as], { isWanted: true }),
  );
  if (!print?.[1]) throw new Error(`${file} holds no key named velmora.`);
  const known = process.env.VELMORA_ANDROID_CERT_SHA256;
  // A print that is listed already isn't added twice. Another is put behind the known ones, as in
  // `5B:…,4A:…`, so that apps signed with either key stay known to the site.
  if (!known?.includes(print[1])) keep('VELMORA_ANDROID_CERT_SHA256', known ? `${known},${print[1]}` : print[1]);
}

async function main() {
  const { has } = readFlags(USAGE, ['site', 'update']);
  const [isSite, isUpdate] = [has('site'), has('update')];
  if (existsSync('.env')) {
    // This leaves variables alone that are set already, so JAVA_HOME, which many machines set, is
    // taken from the file separately below.
    process.loadEnvFile('.env');
    // Other programs may want the machine's own to be another one.
    const { JAVA_HOME } = parseEnv(readFileSync('.env', 'utf8'));
    if (JAVA_HOME) process.env.JAVA_HOME = JAVA_HOME;
  }
  // An update is never signed here, and a site needs the key only as long as no print is known.
  // The app itself always needs it.
  const isKeyNeeded = !isUpdate && !(isSite && process.env.VELMORA_ANDROID_CERT_SHA256);
  const needed = needs.filter(({ isForKey }) => isKeyNeeded || !isForKey);
  // Without a terminal nobody could answer; the faults then end the run below.
  if (process.stdin.isTTY) await askForMissing(needed);
  const faults = faultsOf(process.env, needed);
  if (faults.length > 0) throw new Error(`These are missing in the environment or in .env:\n${faults.join('\n')}`);
  process.env.VELMORA_VARIANT = 'production';
  process.env.VELMORA_VERSION_CODE = String(Math.floor(Date.now() / 60_000)); // rises by itself
  run(process.execPath, [join('tools', 'patches.mjs')]); // a package that was put there by itself may lack its own
  if (isUpdate) {
    expo('export', '--platform', 'android', '--output-dir', 'dist/update');
    const { runtimeVersion } = ask('expo-updates', 'runtimeversion:resolve', '--platform', 'android');
    // The resolved version comes last and so replaces whatever the config says under that name.
    const config = { ...ask('expo', 'config', '--type', 'public', '--json'), runtimeVersion };
    writeFileSync(join('dist', 'update', 'expoConfig.json'), JSON.stringify(config, null, 2));
    return console.log(`The update is in dist/update, for apps with the runtime version ${runtimeVersion}.`);
  }
  // Has to come before the site is built: `keep` puts the print into process.env, which the build
  // inherits.
  if (isKeyNeeded) prepareKey(process.env.VELMORA_KEYSTORE ?? '');
  if (isSite) {
    run(process.execPath, [join('node_modules', 'vite', 'bin', 'vite.js'), 'build', '--outDir', 'dist/site']);
    return console.log('The web site is in dist/site.');
  }
  // `--clean` makes the folder android anew, so changes made in it by hand are lost.
  expo('prebuild', '--platform', 'android', '--clean', '--no-install');
  if (!existsSync(process.env.ANDROID_HOME ?? '')) {
    return console.log('The folder android is ready. To build it here, install Android Studio and set ANDROID_HOME.');
  }
  const isWindows = process.platform === 'win32'; // which starts such files only through a shell
  run(isWindows ? '.\\gradlew.bat' : './gradlew', ['assembleRelease', 'bundleRelease'], {
    cwd: 'android',
    shell: isWindows,
  });
  console.log(`For phones   android/app/build/outputs/apk/release/app-release.apk
For the store  android/app/build/outputs/bundle/release/app-release.aab`);
}

// Importing this module, as the tests do, must not start a build.
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  main().catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
}
