import type { Random } from '@/platform/random.types';
import type { Secrets } from '@/platform/secrets.types';
import type { SecretHistory, SecretLine } from '../store/secretHistory';
import { createSecretKeys } from '../store/secretKeys';
import { createSecretService, type Envelope, type PublishedKey, type SecretBackend } from './secretService';

/** The same chance in each run. */
export function seeded(seed: number) {
  let state = seed;
  const next = () => (state = (state * 1_664_525 + 1_013_904_223) >>> 0) >>> 8;
  const randomBytes = (count: number) => Uint8Array.from({ length: count }, () => next() >>> 5);
  const uuid = () => {
    const hex = [...randomBytes(16)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
    return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
  };
  return { below: (n: number) => next() % n, randomBytes, uuid } satisfies Random & { below: unknown };
}

/** What two phones write to one another through, as the backend has it. */
export function createServer() {
  const keys = new Map<string, PublishedKey>();
  const rows: (Envelope & { by: string })[] = [];
  let clock = 1000;
  const backendFor = (me: string): SecretBackend => ({
    readKey: async (userId) => keys.get(userId) ?? null,
    publish: async ({ device, pub }) => void keys.set(me, { device, pub }),
    async send(_room, id, envelope) {
      if (!rows.some((row) => row.id === id)) rows.push({ id, envelope, at: clock++, by: me });
    },
    waiting: async () => rows.filter(({ by }) => by !== me).slice(0, 200),
    async remove(id) {
      const at = rows.findIndex((row) => row.id === id);
      if (at >= 0) rows.splice(at, 1);
    },
  });
  return { keys, rows, backendFor };
}

/** Keeps lines in memory, where the phone has them in a database. */
function historyOf(step: () => void): SecretHistory & { lines: SecretLine[] } {
  const lines: SecretLine[] = [];
  let timer = 0;
  return {
    lines,
    open: async () => {},
    hasLine: async ({ id }) => lines.some((line) => line.id === id),
    async addLine(_key, _nonce, _owner, _room, line) {
      step();
      if (!lines.some(({ id }) => id === line.id)) lines.push(line);
    },
    async readLines(_key, _owner, _room, now) {
      return lines.filter(({ expiresAt }) => expiresAt === null || expiresAt > now);
    },
    async markShown(_owner, _room, ids, now) {
      for (const line of lines) {
        if (ids.includes(line.id) && line.ttl > 0) line.expiresAt ??= now + line.ttl * 1000;
      }
    },
    readTimer: async () => timer,
    async saveTimer(_owner, _room, seconds) {
      timer = seconds;
    },
    forget: () => {},
  };
}

/** A person's phone, whose storage fails whenever `step` throws. */
export function createPhone(me: string, backend: SecretBackend, random: Random, step = () => {}) {
  const held = new Map<string, string>();
  const secrets: Secrets = {
    read: async (key) => held.get(key) ?? null,
    async write(key, text) {
      step();
      held.set(key, text);
    },
    remove: async (key) => void held.delete(key),
    keys: async () => [...held.keys()],
  };
  const phone = { isHere: true, now: 1_000_000, reports: [] as string[] };
  const history = historyOf(step);
  const service = createSecretService({
    backend,
    keys: createSecretKeys(secrets, random),
    history,
    random,
    now: () => phone.now,
    isHere: () => phone.isHere,
    report: (_, where) => void phone.reports.push(where),
  });
  return {
    me,
    phone,
    service,
    held,
    lines: history.lines,
    said: () => history.lines.map(({ who, body }) => `${who}: ${body}`),
  };
}
