/*
 * Gives the answers of Expo's modules for a phone on which the whole app runs, in the form that
 * `createExpo` takes. What must outlive the app is read from and written to `device`: secrets,
 * databases, permissions, updates. The larger modules have a maker each below, whose classes work
 * together as the app's packages expect: a request fills its response, a database its statement.
 * Sealing and requests are done for real, by Node's crypto and `fetch`, while the disk stays
 * empty.
 */
import { createCipheriv, createDecipheriv, randomBytes, randomFillSync, randomUUID } from 'node:crypto';
import type { Device } from './device';
import type { Answers } from './expo';
import type { Realm } from './realm';
import { type EventEmitter, SharedObject } from './sharedObject';
import type { Database, Statement } from './sqlite';

/** What Expo's modules answer, as far as the app needs an answer. */
export function expoModules(device: Device, config: object, openDatabase: () => Database, own: Realm['own']): Answers {
  // A permission that nobody has asked for is 'undetermined', which makes `granted` false and
  // `canAskAgain` true.
  const stands = (status: string) => ({ status, granted: status === 'granted', canAskAgain: status !== 'denied' });
  const permission = (name: string) => () => stands(device.permission(name));
  // Asking settles the matter on the device first, so a later `permission` of the same name reads
  // the new status. Both look at the device when they are called, not when this table is made.
  const question = (name: string) => () => stands(device.ask(name));

  return {
    ExponentConstants: { manifest: JSON.stringify(config), executionEnvironment: 'bare' },
    ExpoAsset: { downloadAsync: (url: string) => url },
    ExpoBackgroundNotificationTasksModule: { registerTaskAsync: (name: string) => void device.pushTasks.add(name) },
    ExpoCrypto: { randomUUID, getRandomValues: (array: Uint8Array) => void randomFillSync(array) },
    ExpoCryptoAES: aes(),
    ExpoDevice: { isDevice: true, manufacturer: 'Google', modelName: 'Pixel 7', platformApiLevel: 35 },
    ExpoFetchModule: network(own),
    ExpoLocation: {
      getForegroundPermissionsAsync: permission('location'),
      requestForegroundPermissionsAsync: question('location'),
      getBackgroundPermissionsAsync: permission('backgroundLocation'),
      requestBackgroundPermissionsAsync: question('backgroundLocation'),
      getCurrentPositionAsync: () => own({ coords: { latitude: 52.37, longitude: 4.9 }, timestamp: Date.now() }),
    },
    ExpoNetwork: { getNetworkStateAsync: () => own({ isConnected: device.isOnline }) },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: permission('notifications'),
      requestPermissionsAsync: question('notifications'),
    },
    ExpoNotificationsEmitter: {
      // Without a tap `device.tapped` is null, and so no response is made up.
      getLastNotificationResponse: () => own(device.tapped && tapOn(device.tapped, device.tappedAt)),
    },
    ExpoPushTokenManager: { getDevicePushTokenAsync: () => 'phone' },
    ExpoSecureStore: {
      getValueWithKeyAsync: (key: string) => device.secrets.get(key) ?? null,
      // The value comes first and the key second, the other way round than in `Map.set`.
      setValueWithKeyAsync: (value: string, key: string) => void device.secrets.set(key, value),
      deleteValueWithKeyAsync: (key: string) => void device.secrets.delete(key),
    },
    ExpoSQLite: sqlite(device.databases, openDatabase),
    ExpoTaskManager: { EVENT_NAME: 'TaskManager.executeTask' },
    ExpoUpdates: updates(device.updates, own),
    FileSystem: emptyDisk(own),
  };
}

export function tapOn(data: Record<string, string>, date: number) {
  const request = { identifier: 'tapped', content: { title: null, body: null, data }, trigger: null };
  return { actionIdentifier: 'expo.modules.notifications.actions.DEFAULT', notification: { date, request } };
}

/**
 * `isEnabled` and the manifest are read once, as the table is made, so a later change shows only
 * in a table made after it. `isThere` is read at each check.
 */
function updates(service: Device['updates'], own: Realm['own']) {
  return {
    isEnabled: service.isEnabled,
    isUsingEmbeddedAssets: true,
    /** What the service said of the newer scripts that run now. This one doesn't give their configuration on. */
    manifestString: service.restarts > 0 ? JSON.stringify({ id: '1', metadata: {}, extra: {} }) : undefined,
    initialContext: own({ isUpdatePending: false, sequenceNumber: 0 }),
    checkForUpdateAsync() {
      service.checks++;
      return { isAvailable: service.isThere };
    },
    // `fill` calls this with the module as `this`, which is what makes `emit` work. The event goes
    // out before the answer, and its sequence number 1 follows the 0 of the initial context.
    fetchUpdateAsync(this: EventEmitter) {
      const context = { isUpdatePending: true, sequenceNumber: 1 };
      this.emit('Expo.nativeUpdatesStateChangeEvent', own({ context }));
      return { isNew: true };
    },
    // Only counts. The count is what gives the next table a manifest.
    reload: () => void service.restarts++,
  };
}

/** AES-GCM. What is sealed holds its nonce first and its tag last. */
function aes() {
  const NONCE = 12;
  const TAG = 16;
  // A text is taken as base64, never as plain text. Bytes are copied, so a later change to the
  // app's array doesn't reach what is kept here.
  const bytesOf = (data: string | Uint8Array) =>
    typeof data === 'string' ? Buffer.from(data, 'base64') : Buffer.from(data);
  class Bytes extends SharedObject {
    bytes = Buffer.alloc(0);
  }
  class EncryptionKey extends Bytes {
    static generate(size = 256) {
      // The size is in bits: 256 makes 32 bytes, the length that the 'aes-256-gcm' below needs.
      return Object.assign(new EncryptionKey(), { bytes: randomBytes(size / 8) });
    }
    static import(key: string | Uint8Array) {
      return Object.assign(new EncryptionKey(), { bytes: bytesOf(key) });
    }
    encoded(encoding: BufferEncoding) {
      return this.bytes.toString(encoding);
    }
  }
  class SealedData extends Bytes {
    static fromCombined(bytes: Uint8Array) {
      return Object.assign(new SealedData(), { bytes: bytesOf(bytes) });
    }
    combined(encoding?: BufferEncoding) {
      return encoding ? this.bytes.toString(encoding) : this.bytes;
    }
  }
  return {
    EncryptionKey,
    SealedData,
    encryptAsync(data: string | Uint8Array, key: Bytes) {
      // Each sealing needs a fresh nonce, as GCM no longer protects data once a nonce comes back
      // under the same key.
      const nonce = randomBytes(NONCE);
      const cipher = createCipheriv('aes-256-gcm', key.bytes, nonce);
      // The order matters twice. The tag exists only after `final`, and `decryptAsync` finds the
      // parts by their place. Five bytes of data become 12 + 5 + 16 = 33.
      const sealed = [nonce, cipher.update(bytesOf(data)), cipher.final(), cipher.getAuthTag()];
      return SealedData.fromCombined(Buffer.concat(sealed));
    },
    decryptAsync({ bytes }: Bytes, key: Bytes) {
      const decipher = createDecipheriv('aes-256-gcm', key.bytes, bytes.subarray(0, NONCE));
      // The tag has to be set before `final`, which compares it and throws if the data, the nonce
      // or the key is another. So nothing altered is ever returned.
      decipher.setAuthTag(bytes.subarray(-TAG));
      return Buffer.concat([decipher.update(bytes.subarray(NONCE, -TAG)), decipher.final()]);
    },
  };
}

/** The network as `fetch` uses it. An answer is handed over once it is there as a whole. */
function network(own: Realm['own']) {
  class NativeResponse extends SharedObject {
    /**
     * An empty response stands here until `start` puts in the real one. The getters read it anew
     * each time, so they change with it. As with any response, its body can be read only once.
     */
    answer = new Response();
    get status() {
      return this.answer.status;
    }
    get statusText() {
      return this.answer.statusText;
    }
    get url() {
      return this.answer.url;
    }
    get _rawHeaders() {
      return own([...this.answer.headers]);
    }
    text() {
      return this.answer.text();
    }
    arrayBuffer() {
      return this.answer.arrayBuffer();
    }
    /**
     * Gives the whole body as a single piece, so there are no further pieces to wait for.
     */
    async startStreaming() {
      return new Uint8Array(await this.answer.arrayBuffer());
    }
  }
  class NativeRequest extends SharedObject {
    readonly #stop = new AbortController();
    /**
     * The app makes the response first and hands it in; `start` returns nothing but fills that
     * one.
     */
    constructor(private readonly response: NativeResponse) {
      super();
    }
    async start(url: string, { method, headers }: { method: string; headers: [string, string][] }, body?: Uint8Array) {
      // The app's lists are not this realm's, which `fetch` would mind.
      const init = { method, headers: [...headers], body, signal: this.#stop.signal } as RequestInit;
      this.response.answer = await fetch(url, init);
    }
    /**
     * Makes a `fetch` that is still running reject, and `start` with it.
     */
    cancel() {
      this.#stop.abort();
    }
  }
  return { NativeRequest, NativeResponse };
}

function sqlite(databases: Device['databases'], openDatabase: () => Database) {
  class NativeDatabase extends SharedObject {
    readonly #database: Database;
    constructor(path: string) {
      super();
      // The same path gives the same database again, also after the app has restarted, as the map
      // belongs to the device. Only an unknown path opens a new one.
      this.#database = databases.get(path) ?? openDatabase();
      databases.set(path, this.#database);
    }
    /**
     * Named without an ending, so that `fill` finds it for a Sync and an Async form alike.
     */
    exec(sql: string) {
      this.#database.exec(sql);
    }
    /**
     * Fills a statement that the app has already made. Before this `prepared` is undefined, and
     * each method of the statement would throw.
     */
    prepare(statement: NativeStatement, sql: string) {
      Object.assign(statement, { prepared: this.#database.prepare(sql) });
    }
  }
  class NativeStatement extends SharedObject {
    declare prepared: Statement;
    /**
     * The database is passed along but not needed, for the prepared statement already belongs to
     * one.
     */
    run(_database: NativeDatabase, values: object, blobs: object) {
      return this.prepared.run(values, blobs);
    }
    step() {
      return this.prepared.step();
    }
    getAll() {
      return this.prepared.getAll();
    }
    getColumnNames() {
      return this.prepared.getColumnNames();
    }
    reset() {
      this.prepared.reset();
    }
    finalize() {
      this.prepared.finalize();
    }
  }
  return { NativeDatabase, NativeStatement, defaultDatabaseDirectory: '/data/SQLite' };
}

/** Files and folders can be named, and there are none. */
function emptyDisk(own: Realm['own']) {
  // `exists` and `info` must agree, since the app may ask either.
  class Place extends SharedObject {
    exists = false;
    constructor(readonly uri: string) {
      super();
    }
    info() {
      return own({ exists: false });
    }
  }
  // Two classes instead of one `Place`, because `fill` writes the methods of each on its
  // prototype, and files and folders would otherwise overwrite each other's.
  return {
    FileSystemFile: class extends Place {},
    FileSystemDirectory: class extends Place {},
    documentDirectory: 'file:///data/files/',
    cacheDirectory: 'file:///data/cache/',
  };
}
