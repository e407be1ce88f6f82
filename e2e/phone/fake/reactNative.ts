/*
 * Builds a table of native modules, keyed by name, whose methods answer from the fake device, the
 * fake screen or fixed values. Modules that merely report constants are generated from one object,
 * and the rest are written out or come from a helper. Answers go back through callbacks, return
 * values or promises, while news that the app didn't ask for leaves through `tell`. Sockets also
 * hang on `tasks.life`, so they end together with the app that opened them.
 */
import WebSocket from 'ws';
import { inCallManager, notifyKit, webRtc } from './calls';
import type { Device } from './device';
import { INSETS, type Screen, type View, WINDOW } from './screen';
import type { Tasks } from './tasks';

type Tell = (event: string, body: unknown) => void;
/**
 * Parameters of type `never[]` let functions with quite different parameters share one table
 * without casts.
 */
type Modules = Record<string, Record<string, (...args: never[]) => unknown>>;

/** They do as they are told, and nobody asks them anything. */
const SILENT = [
  'BlobModule',
  'DeviceEventManager',
  'ImageLoader',
  'KeyboardController',
  'NativeAnimatedModule',
  'NativeReactNativeFeatureFlagsCxx',
  'RNCWebViewModule',
  'RNGoogleSignin',
  'Vibration',
];

/** The modules of React Native, and of packages that are made like them. What isn't named here isn't on the phone. */
export function reactNativeModules(
  device: Device,
  screen: Screen,
  tasks: Tasks,
  tell: Tell,
  hasScreen: boolean,
): Modules {
  // The spread keeps both scales and replaces just the size. 1080 / 2.625 is about 411.4 and 2400
  // / 2.625 about 914.3, so WINDOW holds the same screen with its fractions cut off.
  const pixels = { ...WINDOW, width: 1080, height: 2400 };
  // Each entry becomes a module whose one method, `getConstants`, returns the same object at every
  // call.
  const constants = {
    AppState: { initialAppState: hasScreen ? 'active' : 'background' },
    DeviceInfo: {
      Dimensions: { window: WINDOW, screen: WINDOW, windowPhysicalPixels: pixels, screenPhysicalPixels: pixels },
    },
    PlatformConstants: { Version: 35, Release: '15', reactNativeVersion: { major: 0, minor: 85, patch: 3 } },
    SourceCode: { scriptURL: 'assets://index.android.bundle' },
    StatusBarManager: { HEIGHT: INSETS.top },
  };
  return {
    ...Object.fromEntries(SILENT.map((name) => [name, {}])),
    ...Object.fromEntries(Object.entries(constants).map(([name, values]) => [name, { getConstants: () => values }])),
    AccessibilityInfo: { isReduceMotionEnabled: (answer: (isOn: boolean) => void) => answer(false) },
    Appearance: { getColorScheme: () => 'light' },
    Compressor: compressor(device),
    DialogManagerAndroid: dialogs(),
    InCallManager: inCallManager(device, tell),
    IntentAndroid: { getInitialURL: async () => device.openedBy, openSettings: async () => true },
    NativeDOMCxx: {
      measure(view: View, answer: (...box: number[]) => void) {
        const { x, y, width, height } = screen.boxOf(view);
        // The position goes out twice, first within the parent and then on the page. Both are
        // equal because `boxOf` puts every view at 0, 0.
        answer(x, y, width, height, x, y);
      },
    },
    NativeMicrotasksCxx: { queueMicrotask: (work: () => void) => queueMicrotask(() => tasks.run(work)) },
    NotifeeApiModule: notifyKit(device),
    PermissionsAndroid: {
      // Checking reads the state and answers a boolean, whereas requesting goes through
      // `device.ask` and passes on its answer.
      checkPermission: async (name: string) => device.permission(name) === 'granted',
      requestPermission: async (name: string) => device.ask(name),
    },
    ShareModule: { share: async () => ({ action: 'sharedAction' }) },
    WebRTCModule: webRtc(device, tell),
    WebSocketModule: webSockets(tell, tasks.life),
  };
}

/** Makes the sizes that the real one makes in its manual mode. An encoder takes only even ones. */
function compressor(device: Device): Modules[string] {
  return {
    getVideoMetaData: async () => ({ ...device.video }),
    // Nothing is encoded: the size is worked out just to decide whether to refuse. Being async,
    // the method refuses by a rejected promise.
    async compress(file: string, options: { maxSize: number; compressionMethod: string }) {
      const { width, height } = device.video;
      const longest = Math.max(width, height);
      // Rounds to single precision after the division and again after the product, then cuts the
      // fraction off. With a limit of 1280, a video of 1920 × 1080 gets 720 for its short side,
      // while 1920 × 1082 gets 721, which is odd and refused.
      const scaled = (side: number) => Math.trunc(Math.fround(Math.fround(options.maxSize / longest) * side));
      // The longest side takes the limit itself, so rounding can't shift it. A video within the
      // limit keeps its size, yet still has to have even sides.
      const size =
        longest > options.maxSize
          ? [width, height].map((side) => (side === longest ? options.maxSize : scaled(side)))
          : [width, height];
      if (options.compressionMethod !== 'manual' || size.some((side) => side % 2 !== 0)) {
        throw new Error(`The encoder refuses ${size.join(' × ')}.`);
      }
      return file;
    },
  };
}

/** Whoever is asked something presses the button that does it. */
function dialogs(): Modules[string] {
  const constants = { buttonClicked: 'buttonClicked', dismissed: 'dismissed' };
  const buttons = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 };
  return {
    getConstants: () => ({ ...constants, ...buttons }),
    // Answers before `showAlert` returns, with -1 for the positive button, whatever the options
    // say.
    showAlert: (_options: object, _failed: unknown, pressed: (action: string, button: number) => void) =>
      pressed(constants.buttonClicked, buttons.buttonPositive),
  };
}

/**
 * The app picks the number of each socket, and every event carries it back so that the app can
 * tell its sockets apart.
 */
function webSockets(tell: Tell, life: AbortSignal): Modules[string] {
  const sockets = new Map<number, WebSocket>();
  return {
    connect(url: string, protocols: string[] | null, _options: object, id: number) {
      const socket = new WebSocket(url, protocols ?? []);
      sockets.set(id, socket);
      // Terminating skips the closing handshake, so a server that doesn't answer can't hold up the
      // end.
      life.addEventListener('abort', () => socket.terminate());
      socket.on('open', () => tell('websocketOpen', { id, protocol: socket.protocol }));
      socket.on('message', (data: Buffer, isBinary) => {
        // Events carry their data as text, so bytes travel as base64, just as `sendBinary` takes
        // them.
        const text = data.toString(isBinary ? 'base64' : 'utf8');
        tell('websocketMessage', { id, type: isBinary ? 'binary' : 'text', data: text });
      });
      socket.on('close', (code, reason) => tell('websocketClosed', { id, code, reason: reason.toString() }));
      // Node throws an 'error' event that nobody listens to, so without this a refused connection
      // would break the test run instead of reaching the app.
      socket.on('error', ({ message }) => tell('websocketFailed', { id, message }));
    },
    send: (text: string, id: number) => sockets.get(id)?.send(text),
    sendBinary: (base64: string, id: number) => sockets.get(id)?.send(Buffer.from(base64, 'base64')),
    close: (code: number, reason: string, id: number) => sockets.get(id)?.close(code, reason),
  };
}
