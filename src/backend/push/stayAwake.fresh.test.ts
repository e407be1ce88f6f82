/*
 * Checks which system screens are tried, and in which order, when a phone lacks some of them. The
 * replaced `open` notes each screen and throws for those listed in `missing`, which sends the code
 * on to its next choice, down to the app's own page.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { device } from '@/platform/device/device';
import type { SystemScreen } from '@/platform/device/systemScreens.types';
import { askToStayAwake, openAutostart, openLockScreenCalls } from './stayAwake';

const opened: string[] = [];
let missing: string[] = [];
vi.mock('@/platform/device/systemScreens', () => ({
  systemScreens: {
    async open({ action, className = action }: SystemScreen) {
      // Screens are known by the last part of their class name, or of the action when they have
      // none. The name is noted before the throw, so failed tries count too.
      const name = className.split('.').at(-1) ?? '';
      opened.push(name);
      if (missing.includes(name)) throw new Error('no such screen');
    },
  },
}));

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

const LIST = 'IGNORE_BATTERY_OPTIMIZATION_SETTINGS';
const AUTOSTART = ['AutoStartManagementActivity', 'ApplicationsDetailsActivity'];
const FULL_SCREEN = 'MANAGE_APP_USE_FULL_SCREEN_INTENT';
const EDITOR = 'APP_PERM_EDITOR';
const APP = 'APPLICATION_DETAILS_SETTINGS';

it.each<[what: string, brand: string, open: () => Promise<void>, inTurn: string[]]>([
  ['the battery list', 'Pixel', askToStayAwake, [LIST, APP]],
  ['autostart', 'REDMI', openAutostart, [...AUTOSTART, APP]],
  ['refused calls', 'Pixel', () => openLockScreenCalls(true), [FULL_SCREEN, APP]],
  ['calls', 'Pixel', () => openLockScreenCalls(false), [APP]],
  ['refused calls', 'REDMI', () => openLockScreenCalls(true), [FULL_SCREEN, EDITOR, APP]],
  ['calls', 'REDMI', () => openLockScreenCalls(false), [EDITOR, APP]],
])('opens the settings of %s on a %s, or the next best screen that it has', async (_, brand, open, inTurn) => {
  // The brand alone must do when the maker is unknown, and in capitals as well.
  Object.assign(device, { manufacturer: null, brand });
  // In each round the first `i` screens are missing. For refused calls on a REDMI, `i` = 1 expects
  // the full-screen page and then the editor. In the last round even the app's page is missing,
  // and the call must still resolve.
  for (let i = 0; i <= inTurn.length; i++) {
    opened.length = 0;
    missing = inTurn.slice(0, i);
    await open();
    expect(opened).toEqual(inTurn.slice(0, i + 1));
  }
});
