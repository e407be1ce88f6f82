import { report } from '@/backend/client/report';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import { createStore } from '@/store';
import { DEFAULT_PREFS, type NotificationPrefs } from './notificationPrefs';

type Calls = {
  read(): Promise<NotificationPrefs>;
  write(prefs: NotificationPrefs): Promise<void>;
  phoneTimeZone(): string | null;
};

type Status = { loading: boolean; loadFailed: boolean; save: 'idle' | 'saving' | 'saved' | 'failed' };

/**
 * The user's choices of what may notify them. A change shows at once, and is written with all the others. Nothing is
 * written before the stored choices are known, or the defaults would take their place.
 */
export function createPrefs({ read, write, phoneTimeZone }: Calls) {
  const status = createStore<Status>({ loading: true, loadFailed: false, save: 'idle' });
  const told = (change: Partial<Status>) => status.set({ ...status.get(), ...change });
  const row = createSettledSwitch(DEFAULT_PREFS, async () => {
    const stored = await read();
    return { ...stored, tz: phoneTimeZone() ?? stored.tz }; // the next write tells the backend where the phone is
  });
  let isKnown = false;
  let latest = 0;
  let attempt: NotificationPrefs | null = null;

  async function load() {
    told({ loading: true, loadFailed: false });
    try {
      await row.refresh();
      isKnown = true;
    } catch (error) {
      report(error, 'prefs.read');
      told({ loadFailed: true });
      throw error;
    } finally {
      told({ loading: false });
    }
  }

  async function commit(lay: (prefs: NotificationPrefs) => NotificationPrefs) {
    const mine = ++latest;
    attempt = lay(row.shown.get());
    told({ save: 'saving' });
    try {
      await row.change('row', lay, async (whole) => {
        if (!isKnown) await load();
        await write(whole());
      });
      if (mine === latest) told({ save: 'saved' });
    } catch (error) {
      report(error, 'prefs.write');
      if (mine === latest) told({ save: 'failed' });
    }
  }

  return {
    prefs: row.shown,
    status,
    /** Never fails. */
    reload: () => load().catch(() => {}),
    update: (patch: Partial<NotificationPrefs>) => void commit((prefs) => ({ ...prefs, ...patch })),
    /** Sends what could not be saved once more, as it was. */
    retry() {
      const tried = attempt;
      if (tried) void commit(() => tried);
    },
  };
}
