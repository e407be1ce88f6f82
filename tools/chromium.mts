import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { delimiter, join, resolve } from 'node:path';

const { env, platform } = process;

/** Where each system keeps its browsers, the usual names on the path apart. */
const homes: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['/Applications', join(homedir(), 'Applications')].flatMap((folder) =>
    ['Google Chrome', 'Chromium'].map((name) => join(folder, `${name}.app`, 'Contents', 'MacOS', name)),
  ),
  win32: [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].map((folder = '') =>
    join(folder, 'Google', 'Chrome', 'Application', 'chrome.exe'),
  ),
};

const onPath = (...names: string[]) =>
  names.flatMap((name) => (env.PATH ?? '').split(delimiter).map((folder) => join(folder, name))).find(existsSync);

/** The installed browser: what `CHROMIUM` names, or the first that is found. */
export const chromiumPath = (): string | undefined =>
  env.CHROMIUM ||
  onPath('chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome') ||
  homes[platform]?.find(existsSync);

/** A browser without windows, which is a fifth less work. Debian has it in a package of its own. */
export const windowlessPath = () => env.CHROMIUM || onPath('chromium-headless-shell', 'chrome-headless-shell');

/**
 * What is turned off in a browser that tests steer. Each window would start another process, to draw the list under its
 * address bar, and a spare one, which together took as much of the machine as the app. The rest is what Playwright turns
 * off itself, whose list this one replaces.
 */
const UNUSED = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  'SpareRendererForSitePerProcess',
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
];

/** How a browser is started that tests, pictures and measurements steer. */
export const chromiumOptions = (...args: string[]) => ({
  executablePath: chromiumPath(),
  args: [`--disable-features=${UNUSED.join(',')}`, ...args],
});

/** For V8, in pages and in Node: what a test runs a few times is not worth the work of making it fast. */
export const runOnce = ['--no-opt', '--no-maglev', '--liftoff-only', '--no-wasm-tier-up'];

/**
 * The same for tests, with a pretended camera and microphone. Where many browsers run at once, threads of their own for
 * clearing up memory cost more than they save.
 */
export const testChromiumOptions = (...args: string[]) =>
  chromiumOptions(
    `--js-flags=${[...runOnce, '--single-threaded-gc'].join(' ')}`,
    '--use-fake-device-for-media-stream',
    ...args,
  );

/**
 * What the microphone hears. By itself a pretended one beeps in the same step in which the app listens who talks, which may
 * then find it quiet each time.
 */
const HEARD = resolve(import.meta.dirname, '../assets/sounds/velmora_ringtone.wav');

/** For the whole app, without windows where that can be had. Such a browser has nobody to ask for a camera or a screen. */
export const journeyChromiumOptions = () => ({
  ...testChromiumOptions('--use-fake-ui-for-media-stream', `--use-file-for-fake-audio-capture=${HEARD}`),
  executablePath: windowlessPath() || chromiumPath(),
});
