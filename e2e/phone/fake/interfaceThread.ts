/*
 * Carries values and calls between the app's realm and a second one, `ui`, that is created here.
 * Whatever crosses is wrapped in a `Parcel`, a recipe that makes the value in the realm where it
 * is opened. `installTurboModule` gives each realm its own proxy and evaluates the unpacker
 * scripts that these recipes call, so it must run before such a parcel is opened in `ui`. Work for
 * the other side is either queued with `later` or run on the spot when the caller waits for an
 * answer.
 */
import { readFileSync } from 'node:fs';
import { nativeObject } from './nativeObject';
import { kept, listOf, objectOf, Parcel, parcelMakers } from './parcel';
import { createRealm, type Realm } from './realm';
import type { Tasks } from './tasks';

const RESOURCES = 'node_modules/react-native-worklets/Common/cpp/worklets/Resources';
const UNPACKERS = ['Value', 'Synchronizable', 'ShareableHost', 'ShareableGuest', 'CustomSerializable'];

/** One of the package's own scripts for making values anew. They stand in its C++ as text. */
function unpacker(name: string) {
  const source = readFileSync(`${RESOURCES}/${name}Unpacker.cpp`, 'utf8');
  // The script spans many lines, so the `s` flag is needed for the dot to match line breaks.
  return /R"DELIMITER__\((.*)\)DELIMITER__"/s.exec(source)?.[1] ?? '';
}

/** A value that both realms read and write. */
class Synchronizable extends Parcel {
  constructor(readonly state: { value: Parcel }) {
    // Each opening wraps the same `state` object, not a copy of it. That is why a value set
    // through one realm's wrapper is read through the other's.
    super((realm) => realm.global.__synchronizableUnpacker(new Synchronizable(state)));
  }
}

/**
 * Through `kept`, a worklet or handle opened twice in one realm is the same value both times.
 */
const unpacked = (parcels: Record<string, Parcel>, kind: string) =>
  new Parcel(kept((realm) => realm.global.__valueUnpacker(objectOf(parcels).open(realm), kind)));

/**
 * The native half of react-native-worklets: the phone's interface thread. It runs the source of worklets in a realm of
 * its own, with copies of what they captured, so they see there just what they would see on a phone.
 */
export function createInterfaceThread(app: Realm, { later }: Tasks) {
  const ui = createRealm();
  const call = (worklet: Parcel) => (worklet.open(ui) as () => unknown)();
  // The worklet must itself return a parcel, because its result is made in `ui` and has to be
  // opened anew for the realm that asked.
  const answerOf = (worklet: Parcel, realm: Realm) => (call(worklet) as Parcel).open(realm);

  /** A release build hands functions over as things that can't be called there. */
  function functionOf(home: Realm, fn: unknown) {
    // Away from home it opens as the parcel itself, so the other realm can hold it and send it
    // back. Opened at home again, it yields the original function, which
    // `_scheduleRemoteFunctionOnJS` relies on.
    const parcel: Parcel = new Parcel((realm) => (realm === home ? fn : parcel));
    return parcel;
  }

  function createShareable(runtime: number, first: Parcel, _now: boolean, forHost: Parcel, forGuest: Parcel) {
    // Made once and shared by every parcel from `make`, so all guests lead back to one host value
    // in `ui`. `make` calls itself only when a guest is opened, so it doesn't recurse endlessly.
    const host = kept((to) => to.global.__shareableHostUnpacker(first.open(to), forHost.open(to)));
    const make = (): Parcel =>
      new Parcel((to) =>
        to === ui ? host(to) : to.global.__shareableGuestUnpacker(runtime, make(), forGuest.open(to)),
      );
    return make();
  }

  // `realm` is the side that holds this proxy: its functions are at home there, and answers are
  // opened there.
  const proxyFor = (realm: Realm) =>
    nativeObject({
      ...parcelMakers('createSerializable'),
      createSerializableFunction: (fn: unknown) => functionOf(realm, fn),
      createSerializableWorklet: (parts: Record<string, Parcel>) => unpacked(parts, 'Worklet'),
      createSerializableInitializer: (parts: Record<string, Parcel>) => unpacked(parts, 'Handle'),
      // Uses the target realm's own `Set`, since `instanceof` fails there for one built with
      // another realm's constructor.
      createSerializableSet: (items: Parcel[]) =>
        new Parcel((to) => new to.global.Set(listOf(items).open(to) as unknown[])),
      createSynchronizable: (value: Parcel) => new Synchronizable({ value }),
      synchronizableGetBlocking: ({ state }: Synchronizable) => state.value.open(realm),
      // Stores the parcel unopened, and each read opens it for the realm that reads.
      synchronizableSetBlocking: ({ state }: Synchronizable, value: Parcel) => void (state.value = value),
      createShareable,
      scheduleOnUI: (worklet: Parcel) => void later(() => call(worklet)),
      runOnUISync: (worklet: Parcel) => answerOf(worklet, realm),
      runOnRuntimeSyncWithId: (_id: number, worklet: Parcel) => answerOf(worklet, realm),
    });

  function installTurboModule() {
    Object.assign(ui.global, {
      global: ui.global,
      __RUNTIME_KIND: 2,
      _WORKLET: true,
      __DEV__: false,
      __workletsModuleProxy: proxyFor(ui),
      ...parcelMakers('_createSerializable'),
      _createSerializable: objectOf,
      _createSerializableSynchronizable: (parcel: Parcel) => parcel,
      _scheduleRemoteFunctionOnJS(fn: Parcel, args?: Parcel) {
        // Function and arguments are opened only when the task runs, both in the app's realm.
        later(() => Reflect.apply(fn.open(app) as () => void, undefined, (args?.open(app) as unknown[]) ?? []));
      },
      requestAnimationFrame: (frame: (at: number) => void) => void later(() => frame(performance.now()), 16),
      performance: ui.own({ now: () => performance.now() }),
    });
    Object.assign(app.global, { __RUNTIME_KIND: 1, __workletsModuleProxy: proxyFor(app) });
    for (const name of UNPACKERS) ui.evaluate(unpacker(name));
    app.evaluate(unpacker('Value'));
    return true;
  }

  return { ui, modules: { WorkletsModule: { installTurboModule } } };
}
