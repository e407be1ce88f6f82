/*
 * Asks Android for the app's notification page and, if that is rejected, for the page with the
 * app's details. Each failure is reported under its own name, and the promise resolves either way.
 */
import { report, reported } from '@/backend/client/report';
import { config } from '@/platform/device/config';
import { systemScreens } from '@/platform/device/systemScreens';

/** Opens the phone's settings for the app's notifications. Never fails. */
export async function openSoundSettings(): Promise<void> {
  const { packageName } = config;
  try {
    await systemScreens.open({
      action: 'android.settings.APP_NOTIFICATION_SETTINGS',
      extra: { 'android.provider.extra.APP_PACKAGE': packageName },
    });
  } catch (error) {
    report(error, 'sounds.settings');
    await systemScreens
      .open({ action: 'android.settings.APPLICATION_DETAILS_SETTINGS', data: `package:${packageName}` })
      .catch(reported('sounds.appSettings'));
  }
}
