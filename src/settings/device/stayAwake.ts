import { report, reported } from '@/backend/client/report';
import { config } from '@/platform/config';
import { storage } from '@/platform/storage';
import { systemScreens } from '@/platform/systemScreens';

const ASKED = 'velmora.stayAwake.asked';

/** Remembers that the user was asked to let the app run in the background, which happens once. */
export async function markAsked(): Promise<void> {
  await storage.write(ASKED, '1').catch(reported('battery.asked'));
}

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

async function openAppDetails() {
  await systemScreens
    .open({ action: 'android.settings.APPLICATION_DETAILS_SETTINGS', data: `package:${config.packageName}` })
    .catch(reported('battery.appSettings'));
}
