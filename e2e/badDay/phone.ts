/*
 * Runs the real app many times over in one Node process, each time on a simulated phone.
 * `bundleApp` compiles it once into a function whose parameters replace the globals, and each
 * `open` calls that function with a clock, network, storage and platform of the phone's own. What
 * has to outlive a start is held by `createPhone`, while timers, sockets and listeners belong to a
 * single start and end with `kill`. An app must be killed before the next one opens, since `kill`
 * reaches only the newest.
 */
import { randomUUID } from 'node:crypto';
import { setMaxListeners } from 'node:events';
import { resolve } from 'node:path';
import { Script } from 'node:vm';
import { build, type Plugin } from 'vite';
import { WebSocket } from 'ws';
import { silentAudio } from '@/calls/session/callWorld.fake';
import { fakeWebRtc } from '@/calls/session/webrtc.fake';
import type { OpenDatabase, SqlValue } from '@/platform/kept/database.types';
import { createListeners } from '@/listeners';
import type { Fix, FixDelivery, Location } from '@/platform/place/location.types';
import type { AppNotification, Notifications } from '@/platform/background/notifications.types';
import type { Secrets } from '@/platform/kept/secrets.types';
import { alias, webFirst } from '../../tools/browserBuild.mts';
import type { loadSqlite } from '../phone/fake/sqlite';
import type { App } from './app';

/** What the app keeps where a browser can't, or not from one start to the next. */
const KEPT: Record<string, string> = {
  secrets: 'export const secrets = globalThis.phone.secrets;',
  database: 'export const { openDatabase, renewDatabase, deleteDatabases } = globalThis.phone;',
  notifications: 'export const notifications = globalThis.phone.notifications;',
  location: 'export const location = globalThis.phone.location;',
  permissions: 'export const permissions = { read: async () => ({ granted: true }) };',
  webrtc: 'export const { webrtc } = globalThis.phone;',
  callAudio: 'export const { callAudio } = globalThis.phone;',
};

const platform: Plugin = {
  name: 'platform',
  enforce: 'pre',
  // Takes the bare name out of the path, so `/src/platform/kept/secrets.web.ts` gives `secrets`.
  // Files such as `location.types.ts` don't match, and for all that isn't in `KEPT` null leaves
  // the loading to Vite.
  load(id) {
    const [, name = ''] = /\/src\/platform\/\w+\/(\w+)(?:\.web)?\.ts$/.exec(id) ?? [];
    return KEPT[name] ?? null;
  },
};

/** What the app finds on its phone and nowhere else. */
const GLOBALS = [
  'globalThis',
  'phone',
  'document',
  'localStorage',
  'navigator',
  'addEventListener',
  'removeEventListener',
  'fetch',
  'WebSocket',
  'Date',
  'setTimeout',
  'setInterval',
  'clearTimeout',
  'clearInterval',
  'console',
];

/** The app's modules in one script. Each time it runs they begin anew, and see only what they are handed. */
export async function bundleApp(): Promise<(...globals: unknown[]) => { openApp(): App }> {
  // Nothing is written to disk. Missing exports are shimmed because the replaced platform modules
  // export less than the app may import.
  const built = await build({
    configFile: false,
    logLevel: 'error',
    plugins: [platform],
    resolve: { alias: { ...alias, 'react-native': 'react-native-web' }, extensions: webFirst },
    define: { 'process.env.EXPO_OS': '"web"', 'process.env.NODE_ENV': '"production"', __DEV__: 'false' },
    build: {
      write: false,
      minify: false,
      lib: { entry: resolve('e2e/badDay/app.ts'), formats: ['iife'], name: 'app' },
      rolldownOptions: {
        resolve: { extensions: webFirst },
        moduleTypes: { '.js': 'jsx' },
        shimMissingExports: true,
        output: { inlineDynamicImports: true },
      },
    },
  });
  const [{ output }] = built as { output: { code?: string }[] }[] as [{ output: { code?: string }[] }];
  // The names become parameters, so a plain `fetch` or `Date` in the app means the phone's own.
  // Values must be handed over in the order of `GLOBALS`.
  const script = new Script(`(function (${GLOBALS.join()}) { ${output[0]?.code}\nreturn app; })`, {
    filename: 'app.js',
  });
  // The script is compiled once, but each call evaluates all modules anew, so no state in a module
  // passes from one phone or start to another.
  return (...globals) => script.runInThisContext()(...globals);
}

type Timer = ReturnType<typeof setTimeout>;
type Sqlite = Awaited<ReturnType<typeof loadSqlite>>;
type Work = (...args: never[]) => unknown;

/** Time passes faster on these phones, so that whatever waits and tries again is soon done. */
const HASTE = 4;
/**
 * Given to a killed app in place of an answer. Its waiting code then neither goes on nor sees an
 * error, just as if the process had gone.
 */
const NEVER = new Promise<never>(() => {});

/** Phones between which nothing passes. */
const offline = new Set<string>();
/**
 * Calls between phones go by their tokens, and one phone being offline is enough to close the way
 * for both.
 */
const ways = { isOpen: (one: string, other: string) => !offline.has(one) && !offline.has(other), haste: HASTE };

type World = {
  run: Awaited<ReturnType<typeof bundleApp>>;
  sqlite: Sqlite;
  backend: { url: string; anonKey: string };
  chance: () => number;
  hear: (text: string) => void;
  /** What the phone has stored already. */
  texts?: Record<string, string>;
};

export type Phone = ReturnType<typeof createPhone>;

/**
 * A phone on which the app can be started, killed and started again. What it stores stays; its clock and its network are
 * as bad as asked. `hear` gets all that the backend tells it.
 */
export function createPhone({ run, sqlite, backend, chance, hear, texts: kept = {} }: World) {
  // The methods sit on the prototype and the kept texts are own properties, so `Object.values` and
  // `Object.assign` see only what was stored.
  const texts: Record<string, string> = Object.create({
    getItem: (key: string) => (Object.hasOwn(texts, key) ? texts[key] : null),
    setItem: (key: string, text: string) => void (texts[key] = text),
    removeItem: (key: string) => void delete texts[key],
  });
  // Copied, so that several days can begin with the same sign-in without changing it for each
  // other.
  Object.assign(texts, kept);
  // Secrets and databases are held here and not in `open`, so they are still there after a kill.
  const secrets = new Map<string, string>();
  const databases = new Map<string, ReturnType<Sqlite>>();
  const start = Date.now();
  const token = randomUUID();
  const phone = { isOnline: true, isInFront: true, isLucky: true, skew: 0, reports: [] as string[] };
  // These are replaced by each `open`. Until the first one they do nothing, so a phone may be
  // moved or switched before it has an app.
  let end = () => {};
  let ended: Promise<void> = Promise.resolve();
  let connect = () => {};
  let arrive: (push: AppNotification) => unknown = () => {};
  let change: (what: string) => void = () => {};
  const places: string[] = [];
  let newest: Fix | null = null;
  let measure = () => {};

  function open(): App {
    const life = new AbortController();
    // A new promise for each start. Whoever waits for the end of an app has to ask while that app
    // is running.
    ended = new Promise((resolve) => life.signal.addEventListener('abort', () => resolve()));
    const timers = new Set<Timer>();
    const sockets = new Set<Socket>();
    const events = new EventTarget();
    setMaxListeners(0, events);
    const isOver = () => life.signal.aborted;
    // One real second is four on the phone: 1000 ms after the start it shows 4000 ms more, plus
    // `skew`. The skew is read each time, so a changed clock jumps at once.
    const now = () => start + (Date.now() - start) * HASTE + phone.skew;

    class PhoneDate extends Date {
      /**
       * Only a date without arguments is the phone's present. One made from a text or a number
       * stays as it is.
       */
      constructor(...parts: []) {
        super(...((parts.length > 0 ? parts : [now()]) as []));
      }
      static override now = now;
    }

    /** Ends with the app. */
    function later(set: typeof setTimeout | typeof setInterval) {
      return (work: Work, ms = 0, ...args: never[]) => {
        // Divided to go with the faster clock: a wait of 2000 ms ends after 500 real ones, in
        // which the phone's clock has moved by 2000.
        const timer = set(() => void (isOver() || work(...args)), ms / HASTE) as Timer;
        timers.add(timer);
        return timer;
      };
    }

    async function send(...[to, init]: Parameters<typeof fetch>): Promise<Response> {
      if (isOver()) return NEVER;
      // One draw decides the whole request: below 0.02 it never leaves, from there to 0.05 it is
      // done but the answer is lost, and below 0.2 it is late. With 0.1 the answer comes 400 ms
      // later.
      const luck = phone.isLucky ? 1 : chance();
      if (!phone.isOnline || luck < 0.02) throw new TypeError('fetch failed');
      const answer = await fetch(to, init).catch((error: unknown) => (isOver() ? NEVER : Promise.reject(error)));
      const body = await answer.arrayBuffer().catch((error: unknown) => (isOver() ? NEVER : Promise.reject(error)));
      if (luck < 0.2) await new Promise((resolve) => setTimeout(resolve, luck * 4_000));
      // Asked again, since the app may have been killed during the request or the delay.
      if (isOver()) return NEVER;
      if (!phone.isOnline || luck < 0.05) throw new TypeError('fetch failed'); // done, and the answer is lost
      // Only here has the phone really received the answer. A lost one must not count as something
      // its owner was told.
      hear(Buffer.from(body).toString());
      const { status, headers } = answer;
      // A `Response` with status 204 or 304 throws when it is given a body, even an empty one.
      return new Response(status === 204 || status === 304 ? null : body, { status, headers });
    }

    class Socket extends WebSocket {
      /**
       * A cut socket stays open but carries nothing either way, and is never joined again. The app
       * has to notice this and connect anew.
       */
      isCut = false;
      constructor(address: string, protocols?: string[]) {
        // The address for an offline phone leads away from the backend, so the attempt fails as a
        // connection and not as an exception here.
        super(phone.isOnline ? address : 'ws://127.0.0.1:9', protocols);
        sockets.add(this);
      }
      override emit(event: string, ...args: unknown[]): boolean {
        // After a kill no event gets to the app. Passing on an 'error' that nobody listens for
        // would throw in Node and could end the whole run.
        if (isOver()) return event === 'error';
        if (event === 'message') {
          if (this.isCut) return false;
          hear(String(args[0]));
        }
        return super.emit(event, ...args);
      }
      override send(...args: unknown[]) {
        // Dropped without an error, since a sender on a dead connection learns nothing at first
        // either.
        if (!this.isCut) super.send(...(args as [string]));
      }
    }

    const arrivals = createListeners<[push: AppNotification]>();
    const notifications: Partial<Notifications> = {
      // The token belongs to the phone, so pushes find it again after a restart of the app.
      pushToken: async () => token,
      onPushToken: () => () => {},
      unregister: async () => {},
      setChannel: async () => {},
      present: () => () => {},
      onArrival: arrivals.add,
      onTap: () => () => {},
      lastTap: async () => null,
      post: async () => {},
      shown: async () => [],
      dismiss: async () => {},
      runInBackground: async () => {},
    };
    // Points pushes and events to the app that was opened last.
    arrive = arrivals.tell;
    change = (what) => void events.dispatchEvent(new Event(what));

    // A place is encoded by its number: the third, index 2, lies at latitude 50.1, and `placeAt`
    // gets 2 back from (50.1 - 50) * 20, rounded. Before any move the index is -1, which has no
    // name.
    function locate(): Fix {
      const here = places.length - 1;
      const [latitude, longitude] = [50 + here / 20, 8];
      newest = { latitude, longitude, at: now(), accuracy: 20, speed: null, heading: null };
      return newest;
    }
    let update: ((delivery: FixDelivery) => Promise<void>) | null = null;
    let isFollowed = false;
    // Moving is reported by itself only while the app lives and has started updates. Otherwise it
    // has to ask for the position.
    measure = () => {
      if (!isOver() && isFollowed) void update?.({ ok: true, fixes: [locate()] });
    };
    const location: Partial<Location> = {
      isOn: async () => true,
      // Age is measured by the phone's own clock, the same one that stamped the fix, so a changed
      // skew changes its age too.
      lastKnown: async (maxAge) => (newest && now() - newest.at <= maxAge ? newest : null),
      current: async () => locate(),
      placeAt: async ({ latitude }) => {
        const district = places[Math.round((latitude - 50) * 20)] ?? null;
        return { district, city: null, subregion: null, region: null };
      },
      defineUpdates: (_task, run) => void (update = run),
      startUpdates: async () => void (isFollowed = true),
      stopUpdates: async () => void (isFollowed = false),
      hasUpdates: async () => isFollowed,
    };

    const media = fakeWebRtc(token, ways);
    const global: Record<string, unknown> = {
      crypto,
      performance,
      document: {
        // Getters, here and for `onLine`, so that the app sees the present state and not that of
        // its start.
        get visibilityState() {
          return phone.isInFront ? 'visible' : 'hidden';
        },
        addEventListener: events.addEventListener.bind(events),
        removeEventListener: events.removeEventListener.bind(events),
        getElementById: () => ({
          textContent: JSON.stringify({ supabaseUrl: backend.url, supabaseAnonKey: backend.anonKey }),
        }),
      },
      localStorage: texts,
      navigator: {
        get onLine() {
          return phone.isOnline;
        },
      },
      addEventListener: events.addEventListener.bind(events),
      removeEventListener: events.removeEventListener.bind(events),
      fetch: send,
      WebSocket: Socket,
      Date: PhoneDate,
      setTimeout: later(setTimeout),
      setInterval: later(setInterval),
      clearTimeout,
      clearInterval,
      console: {
        ...console,
        // Errors and warnings are collected on the phone instead of printed, and stay there from
        // one start to the next.
        error: (...said: unknown[]) => void phone.reports.push(said.map(String).join(' ')),
        warn: (...said: unknown[]) => void phone.reports.push(said.map(String).join(' ')),
      },
      phone: {
        secrets: keystore(isOver),
        notifications,
        location,
        webrtc: media.webrtc,
        callAudio: silentAudio,
        ...library(isOver),
      },
    };
    // The app's `globalThis` has the phone's things first and falls back to Node's for the rest.
    // The replaced platform modules find `phone` through it.
    global.globalThis = Object.setPrototypeOf({ ...global }, globalThis);
    const app = run(...GLOBALS.map((name) => global[name])).openApp();
    end = () => {
      // Aborted first: what clearing the timers and ending the sockets sets off then finds the app
      // over and doesn't reach it.
      life.abort();
      for (const timer of timers) clearTimeout(timer);
      for (const socket of sockets) socket.terminate();
      media.end();
    };
    connect = () => {
      // Going offline cuts all sockets there are. Coming back revives none and only tells the app
      // that it is online.
      for (const socket of phone.isOnline ? [] : sockets) socket.isCut = true;
      events.dispatchEvent(new Event(phone.isOnline ? 'online' : 'offline'));
    };
    return app;
  }
  // Reads and writes the phone's own map, but only for a living app. After the kill nothing more
  // is changed, and nothing is answered.
  const keystore = (isOver: () => boolean): Secrets => ({
    read: async (key) => (isOver() ? NEVER : (secrets.get(key) ?? null)),
    write: async (key, text) => (isOver() ? NEVER : void secrets.set(key, text)),
    remove: async (key) => (isOver() ? NEVER : void secrets.delete(key)),
    keys: async () => (isOver() ? NEVER : [...secrets.keys()]),
  });

  function library(isOver: () => boolean) {
    const openDatabase: OpenDatabase = async (name) => {
      // The same database is handed out again under its name, so a new start finds the rows of the
      // last one.
      const held = databases.get(name) ?? sqlite();
      databases.set(name, held);
      try {
        // A killed app can't commit or roll back any more, so its transaction would still be open.
        // When there is none, the rollback throws, and that is ignored.
        held.exec('rollback'); // the app was killed in the middle
      } catch {}
      async function query(sql: string, values: readonly SqlValue[] = []) {
        if (isOver()) return NEVER;
        const statement = held.prepare(sql);
        // The values become an object keyed by position, and `run` gives back the first row, so
        // the others have to be fetched separately with `getAll`.
        const { firstRowValues, changes } = statement.run({ ...values }, {});
        const columns = statement.getColumnNames();
        const rows = firstRowValues.length > 0 ? [firstRowValues, ...statement.getAll()] : [];
        statement.finalize();
        // Columns and values are paired by place: `id, n` with [7, 2] becomes { id: 7, n: 2 }.
        return { changes, rows: rows.map((row) => Object.fromEntries(columns.map((column, at) => [column, row[at]]))) };
      }
      const exec = async (sql: string) => (isOver() ? NEVER : void held.exec(sql));
      return {
        exec,
        run: async (sql, values) => (await query(sql, values)).changes,
        get: async <Row>(sql: string, values?: readonly SqlValue[]) =>
          ((await query(sql, values)).rows[0] ?? null) as Row | null,
        all: async <Row>(sql: string, values?: readonly SqlValue[]) => (await query(sql, values)).rows as Row[],
        // A failed task or commit is rolled back and the error passed on. After a kill neither
        // happens, as each `exec` stays unsettled, and the next `openDatabase` tidies up.
        async transaction(task) {
          await exec('begin');
          try {
            const result = await task();
            await exec('commit');
            return result;
          } catch (error) {
            await exec('rollback');
            throw error;
          }
        },
        close: async () => {},
      };
    };
    const deleteDatabases = async () => databases.clear();
    // Renewing only forgets the database. The next opening under that name makes an empty one.
    return { openDatabase, deleteDatabases, renewDatabase: async (name: string) => void databases.delete(name) };
  }

  // Extends the same object that the functions above read, so setting `skew` or `isLucky` from
  // outside takes effect at once.
  return Object.assign(phone, {
    texts,
    /** Where pushes for this phone go. */
    token,
    open,
    push({ title, body, data }: Pick<AppNotification, 'title' | 'body' | 'data'>) {
      // A push for an offline phone is lost, not kept for later.
      if (phone.isOnline) arrive({ id: randomUUID(), at: Date.now(), title, body, data });
    },
    /** Carries the phone to a place of this name. */
    moveTo(place: string) {
      // The place in the list is what the coordinates stand for, so entries are only added, never
      // removed or reordered.
      places.push(place);
      measure();
    },
    setInFront(isInFront: boolean) {
      phone.isInFront = isInFront;
      change('visibilitychange');
    },
    /** Everything that is kept here, as text. */
    stored(): string[] {
      // Looks into all three kinds of storage, so that text left behind in any of them is found.
      const tables = [...databases.values()].map((held) => JSON.stringify(everythingIn(held)));
      return [...Object.values(texts), ...secrets.values(), ...tables];
    },
    // Called through a function because each start puts in a new `end`.
    kill: () => end(),
    /** Settles when the app that runs now is killed. Whatever it was doing never does. */
    ended: () => ended,
    setOnline(isOnline: boolean) {
      // Set before `connect` is called, which reads it to decide between cutting the sockets and
      // announcing the network.
      phone.isOnline = isOnline;
      if (isOnline) offline.delete(token);
      else offline.add(token);
      connect();
    },
  });
}

/**
 * Reads each table that SQLite lists and answers the bare rows, without table or column names,
 * which is enough to search them for a text.
 */
function everythingIn(database: ReturnType<Sqlite>): unknown[] {
  const all = (sql: string) => {
    const statement = database.prepare(sql);
    const { firstRowValues } = statement.run({}, {});
    const rows = firstRowValues.length > 0 ? [firstRowValues, ...statement.getAll()] : [];
    statement.finalize();
    return rows;
  };
  return all("select name from sqlite_master where type = 'table'").flatMap(([name]) => all(`select * from ${name}`));
}
