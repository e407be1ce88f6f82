import { report, reported } from '../client/report';
import { config } from '@/platform/device/config';
import { device } from '@/platform/device/device';
import { storage } from '@/platform/kept/storage';
import { systemScreens } from '@/platform/device/systemScreens';
import type { SystemScreen } from '@/platform/device/systemScreens.types';
import { createStore } from '@/store';

const ASKED = 'velmora.stayAwake.asked';
const OWN_PAGE = `package:${config.packageName}`;

/** Whether the user was asked to let the app run in the background. A phone that can't tell is not asked again. */
export const wasAsked = (): Promise<boolean> =>
  storage.read(ASKED).then(
    (stored) => stored === '1',
    () => true,
  );

/** Whether that has happened since the app was started. */
export const askedNow = createStore(false);

/** Remembers that the user was asked, which happens once. */
export async function markAsked(): Promise<void> {
  askedNow.set(true);
  await storage.write(ASKED, '1').catch(reported('battery.asked'));
}

/** These phones have settings of their own for what may run and show. */
export const isXiaomi = (): boolean =>
  /xiaomi|redmi|poco/.test(`${device.manufacturer ?? ''} ${device.brand ?? ''}`.toLowerCase());

/** Opens Android's list of apps that it may put to sleep, for the user to take this one off. Never fails. */
export async function askToStayAwake(): Promise<void> {
  void markAsked();
  try {
    await systemScreens.open({ action: 'android.settings.IGNORE_BATTERY_OPTIMIZATION_SETTINGS' });
  } catch (error) {
    report(error, 'battery.list');
    await openAppDetails();
  }
}

/** Opens the phone maker's own list of apps that may start by themselves. Never fails. */
export async function openAutostart(): Promise<void> {
  void markAsked();
  const screens = [
    'com.miui.permcenter.autostart.AutoStartManagementActivity',
    'com.miui.appmanager.ApplicationsDetailsActivity',
  ].map((className) => ({
    action: 'android.intent.action.MAIN',
    packageName: 'com.miui.securitycenter',
    className,
  }));
  await openFirst(screens);
}

/** Opens where calls are let over the lock screen. `isRefused`: the phone is known to keep them away. Never fails. */
export async function openLockScreenCalls(isRefused: boolean): Promise<void> {
  const screens: (SystemScreen | false)[] = [
    isRefused && { action: 'android.settings.MANAGE_APP_USE_FULL_SCREEN_INTENT', data: OWN_PAGE },
    isXiaomi() && {
      action: 'miui.intent.action.APP_PERM_EDITOR',
      extra: { extra_pkgname: config.packageName },
    },
  ];
  await openFirst(screens.filter((screen) => screen !== false));
}

/** Opens the first of the screens that this phone has, else the app's own page. */
async function openFirst([screen, ...others]: readonly SystemScreen[]): Promise<void> {
  if (!screen) return openAppDetails();
  try {
    await systemScreens.open(screen);
  } catch {
    await openFirst(others);
  }
}

async function openAppDetails() {
  await systemScreens
    .open({ action: 'android.settings.APPLICATION_DETAILS_SETTINGS', data: OWN_PAGE })
    .catch(reported('battery.appSettings'));
}
