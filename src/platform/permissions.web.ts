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

/** A browser asks when a page uses the thing. A refusal shows in how things stand afterwards. */
const use: Record<Exclude<Permission, 'bluetooth'>, () => Promise<unknown>> = {
  location: () => new Promise((resolve, reject) => navigator.geolocation.getCurrentPosition(resolve, reject)),
  backgroundLocation: () => use.location(),
  notifications: () => Notification.requestPermission(),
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
    await use[permission]().catch(() => {});
    return read(permission);
  },
};
