import type { CrashRecord } from './crashRecord';

const MAX_PENDING = 20;
const PER_CALL = 10;

type Options = {
  /** Fails when the records were not taken. */
  send(batch: CrashRecord[]): Promise<void>;
  store?: {
    load(): Promise<unknown[]>;
    /** Saves before it returns, because an app that crashes gets no time after that. */
    save(list: CrashRecord[]): void;
  };
};

/** Keeps crash records until the backend has them, through the end of the app. Nothing here ever fails its caller. */
export function createCrashQueue({ send, store }: Options) {
  const seen = new Set<string>(); // a failure that recurs is told once a run
  let pending: CrashRecord[] = []; // oldest first
  let sending: Promise<void> | null = null;
  let reading: Promise<void> | null = null;
  let hasRead = !store;

  function take(record: CrashRecord): boolean {
    const key = `${record.where ?? ''}|${record.message}`;
    if (seen.has(key)) return false;
    seen.add(key);
    pending = [...pending, record].slice(-MAX_PENDING);
    return true;
  }

  /** Takes in what the last run left, once. Until then nothing may be saved over it. */
  function read(): Promise<void> {
    const load = async () => {
      const stored = (await store?.load().catch(() => [])) ?? [];
      stored.filter(isCrashRecord).forEach(take);
      hasRead = true;
    };
    return (reading ??= load());
  }

  function save() {
    if (!hasRead) return void read().then(save);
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
      if (!record || !take(record)) return;
      save();
      void flush();
    },
    flush,
    async restore() {
      await read();
      await flush();
    },
    pending: (): readonly CrashRecord[] => pending,
  };
}

function isCrashRecord(value: unknown): value is CrashRecord {
  return typeof (value as CrashRecord | null)?.message === 'string';
}
