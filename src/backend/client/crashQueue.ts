import type { CrashRecord } from './crashRecord';

const MAX_PENDING = 20;
const PER_CALL = 10;

type Options = {
  /** Fails when the records were not taken. */
  send(batch: CrashRecord[]): Promise<void>;
  store?: {
    /** Both act before they return, because an app that crashes gets no time after that. */
    load(): unknown[];
    save(list: CrashRecord[]): void;
  };
};

/** Keeps crash records until the backend has them, through the end of the app. Nothing here ever fails its caller. */
export function createCrashQueue({ send, store }: Options) {
  const seen = new Set<string>(); // a failure that recurs is told once a run
  let pending: CrashRecord[] = []; // oldest first
  let sending: Promise<void> | null = null;
  let hasRead = false;

  function take(record: CrashRecord): boolean {
    const key = `${record.where ?? ''}|${record.message}`;
    if (seen.has(key)) return false;
    seen.add(key);
    pending = [...pending, record].slice(-MAX_PENDING);
    return true;
  }

  /** Takes in what the last run left, once. Until then nothing may be saved over it. */
  function read() {
    if (hasRead) return;
    hasRead = true;
    try {
      store?.load().filter(isCrashRecord).forEach(take);
    } catch {
      // They are lost.
    }
  }

  function save() {
    try {
      store?.save(pending);
    } catch {
      // They are still sent from here.
    }
  }

  async function sendOldest() {
    const batch = pending.slice(0, PER_CALL);
    try {
      await send(batch);
      pending = pending.filter((record) => !batch.includes(record));
      save();
    } catch {
      // They wait for the next occasion.
    }
  }

  async function flush(): Promise<void> {
    if (!sending && pending.length) sending = sendOldest().finally(() => (sending = null));
    await sending;
  }

  return {
    add(record: CrashRecord | null) {
      read();
      if (!record || !take(record)) return;
      save();
      void flush();
    },
    flush,
    restore(): Promise<void> {
      read();
      return flush();
    },
    pending: (): readonly CrashRecord[] => pending,
  };
}

function isCrashRecord(value: unknown): value is CrashRecord {
  return typeof (value as CrashRecord | null)?.message === 'string';
}
