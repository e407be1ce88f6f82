import type { Access } from './access.types';
import { permissions } from './permissions';
import { systemScreens } from './systemScreens';

/** "blocked" is a no that the system no longer asks about: only its own settings can change it. */
export type GrantState = 'granted' | 'denied' | 'blocked';
export type LocationGrant = 'always' | 'while' | 'denied' | 'blocked';

export type PermissionGrants = {
  location: LocationGrant;
  /** The system no longer asks for location in the background, and the user has allowed it in use. */
  backgroundBlocked: boolean;
  /** Android tells of these two only whether they are granted. Asking finds out whether they are blocked. */
  mic: 'granted' | 'denied';
  camera: 'granted' | 'denied';
  notifications: GrantState;
};

const refusal = ({ mayAsk }: Access) => (mayAsk ? 'denied' : 'blocked');
const stateOf = (access: Access): GrantState => (access.granted ? 'granted' : refusal(access));
const plainStateOf = ({ granted }: Access) => (granted ? 'granted' : 'denied');

/** How everything stands, without asking the user. */
export async function readGrants(): Promise<PermissionGrants> {
  const [inUse, background, mic, camera, notifications] = await Promise.all([
    permissions.read('location'),
    permissions.read('backgroundLocation'),
    permissions.read('microphone'),
    permissions.read('camera'),
    permissions.read('notifications'),
  ]);
  const allowed = inUse.granted ? 'while' : refusal(inUse);
  const location = background.granted ? 'always' : allowed;
  return {
    location,
    backgroundBlocked: location === 'while' && !background.mayAsk,
    mic: plainStateOf(mic),
    camera: plainStateOf(camera),
    notifications: stateOf(notifications),
  };
}

/** Asks for location in use and then, once that is granted, in the background. */
export async function askLocation(): Promise<LocationGrant> {
  const inUse = await permissions.ask('location');
  if (!inUse.granted) return refusal(inUse);
  const isAlways = await permissions.ask('backgroundLocation').then(
    ({ granted }) => granted,
    () => false,
  );
  return isAlways ? 'always' : 'while';
}

export const askMic = async (): Promise<GrantState> => stateOf(await permissions.ask('microphone'));
export const askCamera = async (): Promise<GrantState> => stateOf(await permissions.ask('camera'));
export const askNotifications = async (): Promise<GrantState> => stateOf(await permissions.ask('notifications'));

/** Opens the app's page in the system's settings. What changes there shows in the next `readGrants`. */
export const openAppSettings = (): void => systemScreens.openAppSettings();
