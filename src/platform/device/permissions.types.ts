import type { Access } from './access.types';

export type Permission = 'location' | 'backgroundLocation' | 'notifications' | 'microphone' | 'camera' | 'bluetooth';

export type Permissions = {
  /**
   * How things stand, without asking the user. Android tells of the microphone, the camera and Bluetooth only whether
   * they are granted: `mayAsk` is then true, and `ask` finds out.
   */
  read(permission: Permission): Promise<Access>;
  /** Asks the user, if the system still allows that. `backgroundLocation` needs `location` first. */
  ask(permission: Permission): Promise<Access>;
};
