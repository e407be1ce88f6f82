import { report } from '@/backend/client/report';
import { createSettledSwitch } from '@/presence/sharing/settledSwitch';
import { createStore } from '@/store';
import { DEFAULT_PREFS, type NotificationPrefs } from './notificationPrefs';

type Calls = {
  read(): Promise<NotificationPrefs>;
  write(prefs: Partial<NotificationPrefs>): Promise<void>;
  phoneTimeZone(): string | null;
};

type Status = { loading: boolean; loadFailed: boolean; save: 'idle' | 'saving' | 'saved' | 'failed' };

/**
 * The user's choices of what may notify them. A change shows at once, and is written alone: another device may have
 * changed the others. Nothing is written before the stored choices are known, for a change may be made to the defaults.
 */
export function createPrefs({ read, write, phoneTimeZone }: Calls) {
  const status = createStore<Status>({ loading: true, loadFailed: false, save: 'idle' });
  const told = (change: Partial<Status>) => status.set({ ...status.get(), ...change });
  const row = createSettledSwitch(DEFAULT_PREFS, read);
  let isKnown = false;
  let underWay: Promise<void> | null = null;
  let latest = 0;
  /** What is being saved, or could not be. Changes in quick succession count as one. */
  let attempt: Partial<NotificationPrefs> | null = null;

  /** Everybody who asks at once shares one read. */
  const load = () => (underWay ??= readRow().finally(() => (underWay = null)));

  async function readRow() {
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

  async function save(patch: Partial<NotificationPrefs>) {
    const mine = ++latest;
    attempt = patch;
    told({ save: 'saving' });
    const lay = (prefs: NotificationPrefs) => ({ ...prefs, ...patch });
    try {
      await row.change('row', lay, async () => {
        if (!isKnown) await load();
        const tz = phoneTimeZone();
        await write({ ...patch, ...(tz && { tz }) }); // the times are meant where the phone is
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
    /** For a screen that opens. What an earlier one has saved is no news there. Never fails. */
    reload() {
      if (status.get().save === 'saved') told({ save: 'idle' });
      return load().catch(() => {});
    },
    update: (patch: Partial<NotificationPrefs>) =>
      void save(status.get().save === 'saving' ? { ...attempt, ...patch } : patch),
    /** Sends what could not be saved once more. */
    retry: () => void (attempt && save(attempt)),
  };
}
