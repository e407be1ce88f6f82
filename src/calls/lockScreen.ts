import { askWhether } from './phone/nativeCall';

/** Whether calls may show over the lock screen; null when the phone doesn't tell. */
export const canFullScreenNow = (): boolean | null => askWhether((phone) => phone.canFullScreen?.());

/** What the user can do so that calls show over the lock screen; null when there is nothing to do. */
export function lockScreenHint(canFullScreen: boolean | null, isXiaomi: boolean): string | null {
  const hints = [
    canFullScreen === false &&
      'Android is not letting Velmora show calls over the lock screen. A call still rings as a notification with Answer and Decline. To see the call screen, allow full-screen notifications for Velmora.',
    isXiaomi && "On this phone, also allow Show on lock screen in Velmora's app permissions, under Other permissions.",
  ];
  return hints.filter(Boolean).join(' ') || null;
}
