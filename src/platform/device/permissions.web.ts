import type { Access } from './access.types';
import type { Permission, Permissions } from './permissions.types';

/**
 * The browser's own permissions. A page runs only while it is open, so location in the background is location. The
 * browser sends sound to Bluetooth headsets by itself.
 */
const names: Record<Exclude<Permission, 'bluetooth'>, string> = {
  location: 'geolocation',
  backgroundLocation: 'geolocation',
  notifications: 'notifications',
  microphone: 'microphone',
  camera: 'camera',
};

const read = async (permission: Permission): Promise<Access> => {
  if (permission === 'bluetooth') return { granted: true, mayAsk: true };
  const name = names[permission] as PermissionName;
  // Some browsers don't know every name. Asking then finds out.
  const state = await navigator.permissions.query({ name }).then(
    (status) => status.state,
    () => 'prompt',
  );
  return { granted: state === 'granted', mayAsk: state === 'prompt' };
};

/** A browser asks when a page uses the thing. Each of these fails when the user says no. */
const use: Record<Exclude<Permission, 'bluetooth'>, () => Promise<unknown>> = {
  location: () =>
    new Promise((resolve, reject) =>
      // The time limit counts from the user's answer, which is all that matters: no place may ever be found.
      navigator.geolocation.getCurrentPosition(resolve, reject, { timeout: 1_000, maximumAge: Infinity }),
    ),
  backgroundLocation: () => use.location(),
  async notifications() {
    if ((await Notification.requestPermission()) !== 'granted') throw new Error('The user wants no notifications.');
  },
  microphone: () => open({ audio: true }),
  camera: () => open({ video: true }),
};

async function open(media: MediaStreamConstraints) {
  for (const track of (await navigator.mediaDevices.getUserMedia(media)).getTracks()) track.stop();
}

export const permissions: Permissions = {
  read,
  async ask(permission) {
    const now = await read(permission);
    if (permission === 'bluetooth' || now.granted || !now.mayAsk) return now;
    const works = await use[permission]().then(
      () => true,
      () => false,
    );
    return works ? { granted: true, mayAsk: false } : read(permission);
  },
};
