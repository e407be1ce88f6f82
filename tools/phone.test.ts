/*
 * Tests the making of the phone app from the single setting up to a whole run. A temporary folder,
 * shared by the tests and removed at the end, holds shell scripts that act as the JDK, a services
 * file and the place for the key. The settings built from these are valid together, so a test can
 * spoil one at a time. The long test copies the project there and runs the tool as its own
 * process; the last two look at the runtime version and at the page that ties the site to the app.
 */
import { execFile, spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { parseEnv, promisify } from 'node:util';
import { afterAll, expect, it } from 'vitest';
import { faultsOf, settingLine } from './phone';
import { sitePages } from './sitePages.mts';

const folder = mkdtempSync(join(tmpdir(), 'velmora-phone-'));
afterAll(() => rmSync(folder, { recursive: true }));

const PRINT = Array(32).fill('4A').join(':');
const STORE_PRINT = Array(32).fill('5B').join(':');
/** A folder with the tools of Java that a build asks by itself: one tells the version, the other makes the key and its print. */
function jdk(version: string) {
  const home = join(folder, `jdk-${version}`);
  mkdirSync(join(home, 'bin'), { recursive: true });
  const tool = (name: string, script: string) =>
    writeFileSync(join(home, 'bin', name), `#!/bin/sh\n${script}`, { mode: 0o755 });
  tool('javac', `echo "javac ${version}"`);
  // The tool passes `-genkeypair -keystore FILE …`, so the third argument is the file to make. The
  // print is told on every call, which lets the later `-list` find it, and this last echo also
  // sets the exit status to 0 when no key was asked for.
  tool('keytool', `[ "$1" = -genkeypair ] && echo key > "$3"\necho "SHA256: ${PRINT}"`);
  return home;
}

const services = join(folder, 'google-services.json');
writeFileSync(services, JSON.stringify({ package_name: 'com.velmora.app' }).replace(':', ': '));
/**
 * The keys stand in the same order as the needs, because the test of an empty environment compares
 * the names in order.
 */
const settings = {
  VELMORA_SITE: 'home.example',
  VELMORA_SUPABASE_URL: 'https://abc.supabase.co',
  VELMORA_SUPABASE_ANON_KEY: 'sb_publishable_x',
  VELMORA_GOOGLE_SERVICES_FILE: services,
  JAVA_HOME: jdk('17.0.15'),
  VELMORA_KEYSTORE: join(folder, 'keys', 'velmora.jks'),
  VELMORA_KEYSTORE_PASSWORD: 'long enough',
};

it('says what is missing or wrong, setting by setting', () => {
  expect(faultsOf(settings)).toEqual([]);
  expect(faultsOf({}).map((line) => line.split(':')[0])).toEqual(Object.keys(settings));
  const wrong: [keyof typeof settings, string, string][] = [
    ['VELMORA_SITE', 'https://home.example', 'no host'],
    ['VELMORA_SUPABASE_URL', 'http://abc.supabase.co', 'begins with https'],
    ['VELMORA_SUPABASE_ANON_KEY', 'sb_secret_x', 'the secret one'],
    ['VELMORA_GOOGLE_SERVICES_FILE', join(folder, 'none.json'), 'no such file'],
    ['VELMORA_GOOGLE_SERVICES_FILE', resolve('app.config.js'), 'another app'],
    ['JAVA_HOME', folder, 'no JDK in that folder'],
    ['JAVA_HOME', jdk('21.0.7'), 'not a JDK 17 but javac 21.0.7'],
    ['VELMORA_KEYSTORE', resolve('velmora.jks'), 'in this folder'],
    ['VELMORA_KEYSTORE_PASSWORD', 'short', 'too short'],
  ];
  for (const [name, value, fault] of wrong) {
    // The list must hold exactly one fault, so a wrong value may not make another setting fail
    // too.
    expect(faultsOf({ ...settings, [name]: value })).toEqual([expect.stringContaining(fault)]);
  }
});

it('keeps each setting so that it is read back as it was', () => {
  // Each value forces a choice of quotes: `a"b` fits between single ones, while `it's` and the
  // last value, which holds both ' and ", need backticks. The backslashes must come back as
  // backslashes, not as line breaks.
  for (const value of ['plain', 'a"b', `it's`, 'C:\\new\\key.jks', `'a" #\\n`]) {
    expect(parseEnv(settingLine('NAME', value) ?? '')).toEqual({ NAME: value });
  }
  expect(settingLine('NAME', `'"\``)).toBeUndefined();
});

it('makes an Android project that is signed with the own key and opens invitations to the own site', () => {
  const project = join(folder, 'project');
  for (const part of [
    'package.json',
    'app.json',
    'app.config.js',
    'assets/images',
    'assets/sounds',
    'src/platform',
    'tools',
  ]) {
    cpSync(part, join(project, part), { recursive: true });
  }
  // The copied tools look for their packages from their own folder upwards. Removing the folder
  // later takes away the link, not the packages it leads to.
  symlinkSync(resolve('node_modules'), join(project, 'node_modules'));
  // A store signs with a key of its own. Whoever noted its print may have left the line open.
  writeFileSync(join(project, '.env'), `VELMORA_ANDROID_CERT_SHA256=${STORE_PRINT}`);
  // The environment is built from scratch, so settings of the machine don't leak in. Without
  // ANDROID_HOME the run ends once the folder android is ready, and as standard input is no
  // terminal, nothing is asked.
  const { status, stderr } = spawnSync(process.execPath, ['--import', 'tsx', 'tools/phone.ts'], {
    cwd: project,
    env: {
      NODE_ENV: 'production',
      PATH: process.env.PATH,
      HOME: folder,
      CI: '1',
      EXPO_OFFLINE: '1',
      ...settings,
    },
    encoding: 'utf8',
  });
  // Comparing both together shows what the program said on standard error when the status is not
  // 0.
  expect([status, stderr]).toEqual([0, expect.any(String)]);
  const built = (file: string) => readFileSync(join(project, 'android', 'app', file), 'utf8');
  const gradle = built('build.gradle');
  expect(gradle).toContain(`applicationId 'com.velmora.app'\n`);
  // `[^}]*` can't pass a closing brace, so the signing has to stand in the release block itself
  // and not in a later one.
  expect(gradle).toMatch(/ release \{[^}]*signingConfig signingConfigs\.release/);
  expect(gradle).not.toContain(settings.VELMORA_KEYSTORE_PASSWORD);
  // The code counts minutes since 1970: 1_740_000_000_000 ms / 60_000 = 29_000_000.
  expect(Number(/versionCode (\d+)/.exec(gradle)?.[1])).toBeGreaterThan(29_000_000);
  expect(built('../gradle.properties')).toMatch(/^org.gradle.jvmargs=-Xmx4096m -XX:MaxMetaspaceSize=1536m$/m);
  const manifest = built('src/main/AndroidManifest.xml');
  expect(manifest).toContain('android:host="home.example" android:pathPrefix="/j/"');
  expect(manifest).toMatch(/<application [^>]*android:allowBackup="false"[^>]* tools:replace="android:allowBackup"/);
  // The print that was there stays first and the new one follows after a comma. Of two lines with
  // one name the later counts, and it is only read as a line if the open one before it was ended.
  expect(parseEnv(readFileSync(join(project, '.env'), 'utf8'))).toEqual({
    VELMORA_ANDROID_CERT_SHA256: `${STORE_PRINT},${PRINT}`,
  });
}, 120_000);

it('lets newer scripts fit a build with other settings', async () => {
  const versionOf = async (env: Record<string, string>) => {
    const asked = ['node_modules/expo-updates/bin/cli.js', 'runtimeversion:resolve', '--platform', 'android'];
    const { stdout } = await promisify(execFile)(process.execPath, asked, { env: { ...process.env, ...env } });
    return JSON.parse(stdout).runtimeVersion;
  };
  // Neither the version code nor a key used by scripts may enter the runtime version; otherwise an
  // update would not fit the apps that are already installed.
  const [built, newer] = await Promise.all([
    versionOf({ VELMORA_VERSION_CODE: '1' }),
    versionOf({ VELMORA_VERSION_CODE: '2', VELMORA_GIPHY_API_KEY: 'new' }),
  ]);
  expect(built).toMatch(/^[\da-f]{40}$/);
  expect(newer).toBe(built);
});

it('tells phones whose invitations the site has, once the keys are known', () => {
  const pages = (androidCertSha256?: string) => sitePages({ androidPackage: 'com.velmora.app', androidCertSha256 });
  // The path is an array because a plain string would be split at its dots.
  expect(pages()).not.toHaveProperty(['.well-known/assetlinks.json']);
  expect(JSON.parse(pages(`${STORE_PRINT}, ${PRINT}`)['.well-known/assetlinks.json'] ?? '')).toMatchObject([
    { target: { package_name: 'com.velmora.app', sha256_cert_fingerprints: [STORE_PRINT, PRINT] } },
  ]);
});
