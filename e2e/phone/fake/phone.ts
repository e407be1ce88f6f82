import { readFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { createDevice } from './device';
import { type Answers, createExpo, readLinkedModules } from './expo';
import { expoModules, tapOn } from './expoModules';
import { createGestures } from './gestures';
import { createInterfaceThread } from './interfaceThread';
import { createNotices } from './notices';
import { nativeObject } from './nativeObject';
import { createPerson } from './person';
import { reactNativeModules } from './reactNative';
import { createRealm } from './realm';
import { createScreen } from './screen';
import { createSkia } from './skia';
import { loadSqlite } from './sqlite';
import { createTasks } from './tasks';

const BUNDLE = 'dist/android/app.js';
const STORED_MS = 500;
const WARNING = 2; // among the levels of React Native's log

export type Phone = ReturnType<typeof openApp>;
export type NativeSide = Awaited<ReturnType<typeof loadNativeSide>>;
type Opening = {
  device?: ReturnType<typeof createDevice>;
  /** Without one, the phone has woken the app to do something. */
  hasScreen?: boolean;
  /** These come before those of expoModules.ts. */
  answers?: Answers;
  /** What all other functions of Expo's modules answer. */
  silence?: unknown;
  /** Parts of the drawing engine that draw. All others take whatever they are given. */
  skia?: object;
};

/** Gets ready what all phones have in common. */
export async function loadNativeSide() {
  const [linked, openDatabase] = await Promise.all([readLinkedModules(), loadSqlite()]);
  return { linked, openDatabase };
}

/** Views that their library still describes in the old way, with the types of what its Java takes. */
const OLD_VIEWS: Record<string, Record<string, string>> = {
  RTCVideoView: { mirror: 'boolean', objectFit: 'String', streamURL: 'String', zOrder: 'number' },
};

/** Starts the app, which was built with this configuration. What happens to it then is up to the person. */
export function openApp(
  { linked, openDatabase }: NativeSide,
  config: object,
  { device = createDevice(), hasScreen = true, answers = {}, silence, skia = {} }: Opening = {},
) {
  const app = createRealm();
  const { now } = app.global.Date;
  app.global.Date.now = () => now() + device.ahead;
  const tasks = createTasks(app);
  const { run, later, every, lend, note } = tasks;
  const screen = createScreen(tasks, app.own);
  const thread = createInterfaceThread(app, tasks);
  const gestures = createGestures(app, thread.ui, tasks);
  const notices = createNotices(device, hasScreen, (module, event, body) =>
    later(() => moduleNamed(module)?.emit(event, app.own(body))),
  );
  const written = { ...expoModules(device, config, openDatabase, app.own), ...notices.modules };
  for (const [name, more] of Object.entries(answers)) written[name] = { ...written[name], ...more };
  const { expo, moduleNamed } = createExpo(tasks, linked, written, silence, device.ownModules);

  /** What the app lets the native side call. */
  const callable = new Map<string, () => object>();
  function call(module: string, method: string, ...args: unknown[]) {
    later(() => {
      const called = Object(callable.get(module)?.());
      called[method](...args.map(app.own));
    });
  }
  const tell = (event: string, body: unknown) => call('RCTDeviceEventEmitter', 'emit', event, body);
  const person = createPerson(screen, gestures, tell);

  const modules = {
    ...reactNativeModules(device, screen, tasks, tell, hasScreen),
    ...thread.modules,
    ...gestures.modules,
    ...createSkia(skia, app, thread.ui),
  };
  const published = Object.entries(modules).map(([name, methods]) => {
    const all = Object.entries({ getConstants: () => ({}), ...methods });
    return [name, nativeObject(Object.fromEntries(all.map(([method, work]) => [method, lend(work)])))];
  });

  type Work = (...args: unknown[]) => void;
  Object.assign(app.global, {
    expo,
    nativeFabricUIManager: screen.renderer,
    nativeModuleProxy: Object.fromEntries(published),
    nativeLoggingHook: (text: string, level: number) => void (level >= WARNING && note(text)),
    setTimeout: (work: Work, ms?: number, ...args: unknown[]) => later(() => work(...args), ms),
    setInterval: (work: Work, ms: number, ...args: unknown[]) => every(() => work(...args), ms),
    clearTimeout: (timer: number) => clearTimeout(timer),
    clearInterval: (timer: number) => clearInterval(timer),
    requestAnimationFrame: (frame: Work) => later(() => frame(performance.now()), 16),
    cancelAnimationFrame: (timer: number) => clearTimeout(timer),
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, make: () => object) => void callable.set(name, make),
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: (name: string) =>
      name in OLD_VIEWS
        ? app.own({ NativeProps: OLD_VIEWS[name], bubblingEventTypes: {}, directEventTypes: {} })
        : null,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({}),
    RN$handleException(error: unknown) {
      note(error);
      return true;
    },
  });
  run(() => app.evaluate(readFileSync(BUNDLE, 'utf8'), BUNDLE));
  if (hasScreen) call('AppRegistry', 'runApplication', 'main', { rootTag: 1, fabric: true });

  /** Ends the app at once. What it was still writing is lost. */
  function end() {
    tasks.end();
    for (const database of device.databases.values()) {
      try {
        database.exec('rollback');
      } catch {} // it wasn't writing
    }
  }

  return {
    ...person,
    turnTo(state: 'background' | 'active') {
      notices.turnTo(state);
      return person.turnTo(state);
    },
    /** An ordinary phone call takes the sound from everything else, until it ends. */
    talkElsewhere(isOn: boolean) {
      if (isOn) device.call.sound = null;
      tell('onAudioFocusChange', isOn ? { eventText: 'AUDIOFOCUS_LOSS_TRANSIENT' } : { eventText: 'AUDIOFOCUS_GAIN' });
    },
    /** Shows a push, and hands it to the tasks that the app has registered for it. */
    push(data: Record<string, string>) {
      notices.receive(data);
      const manager = moduleNamed('ExpoTaskManager');
      for (const taskName of device.pushTasks) {
        const event = { data: { data }, error: null, executionInfo: { eventId: 'push', taskName } };
        later(() => manager?.emit('TaskManager.executeTask', app.own(event)));
      }
    },
    /** Taps a notification that holds this, while the app runs. */
    tap(data: Record<string, string>) {
      const tapped = app.own(tapOn(data, Date.now()));
      later(() => moduleNamed('ExpoNotificationsEmitter')?.emit('onDidReceiveNotificationResponse', tapped));
    },
    /** Ends the app, which by then has stored what somebody has just done. */
    async close() {
      await wait(STORED_MS);
      end();
    },
    end,
    faults: tasks.faults,
    /** What can be seen, from the outside in. */
    views: screen.visible,
    global: app.global,
  };
}
