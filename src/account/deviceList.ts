import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { counted } from '@/counted';
import { createStore } from '@/store';
import { deviceTitle, type DeviceSession } from './deviceSession';

/** What it asks of the backend. */
export type DeviceCalls = {
  myDevices(): Promise<DeviceSession[]>;
  endSession(sessionId: string): Promise<boolean>;
  endOtherSessions(): Promise<number>;
};

type DeviceListState = {
  /** Null until the first read. */
  devices: DeviceSession[] | null;
  /** Why the last read failed. The devices stay as they were. */
  listError: string | null;
  /** The sign-out under way: of one session, by its id, or of all others. */
  ending: string | typeof ALL_OTHERS | null;
  /** How the last sign-out went. */
  outcome: string | null;
};

export const ALL_OTHERS = 'all others';

/** The phones that are signed in to the account, and the way to sign them out, one thing at a time. */
export function createDeviceList(calls: DeviceCalls) {
  const state = createStore<DeviceListState>({ devices: null, listError: null, ending: null, outcome: null });
  const change = (part: Partial<DeviceListState>) => state.set({ ...state.get(), ...part });
  let latest = 0;

  async function read(): Promise<void> {
    const mine = ++latest;
    try {
      const devices = await calls.myDevices();
      if (mine === latest) change({ devices, listError: null });
    } catch (error) {
      report(error, 'devices.list');
      if (mine === latest) change({ listError: humanError(error, 'The list could not be read. Try again.') });
    }
  }

  async function end(ending: string, signOut: () => Promise<string>, where: string, fallback: string): Promise<void> {
    if (state.get().ending) return;
    change({ ending, outcome: null });
    const outcome = await signOut().catch((error: unknown) => {
      report(error, where);
      return humanError(error, fallback);
    });
    change({ ending: null, outcome });
    await read();
  }

  return {
    state,
    read,

    signOut: (device: DeviceSession): Promise<void> =>
      end(
        device.sessionId,
        async () =>
          (await calls.endSession(device.sessionId))
            ? `${deviceTitle(device)} is signed out.`
            : 'That phone was already signed out.',
        'devices.end',
        'That phone could not be signed out. Try again.',
      ),

    signOutOthers: (): Promise<void> =>
      end(
        ALL_OTHERS,
        async () => {
          const count = await calls.endOtherSessions();
          return `${counted(count, 'phone is', 'phones are')} signed out.`;
        },
        'devices.endAll',
        'The other phones could not be signed out. Try again.',
      ),
  };
}
