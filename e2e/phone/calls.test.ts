/*
 * Calls the wrappers of src/platform against a made-up phone and demands that the native side
 * finds nothing wrong with what it is given. `uses` has a function for each module's name; the
 * test at the end takes the real module from the app's global `platform`, has `watched` keep count
 * of what stays uncalled, and settles whatever the calls return. One phone serves all the tests,
 * so each test looks only at the faults that came after its own start. `answers` holds the native
 * results without which a wrapper could not go on.
 */
import { beforeAll, expect, it } from 'vitest';
import type { Player } from '@/platform/pictures/player.types';
import { loadNativeSide, openApp, type Phone } from './fake/phone';
import { SharedObject } from './fake/sharedObject';

const FILE = 'file:///data/photo.jpg';
const OTHER = 'file:///data/other.jpg';
const WEB = 'https://velmora.example/a';

/**
 * Serves sound and video alike, since both kinds of player are a `Player`. Only what `seek`
 * returns goes back to the test to be settled; the other calls fail it by throwing or through the
 * phone's faults.
 */
function tryOut(player: Player) {
  player.play();
  player.setRate(1.5);
  player.setLooping(true);
  player.pause();
  return player.seek(3);
}

const ignore = () => {};

/** How the app uses its doors to the native side: a call for each function, with all that it can be given. */
const uses = {
  // `typeof import(...)` is only a type, so nothing of src/platform is loaded from here: the
  // module comes in as an argument. The key must be the file's name without folder and ending,
  // because the test looks it up in `platform` under that name.
  appWindow: ({ appWindow }: typeof import('@/platform/screen/appWindow')) => [appWindow.dress('dark', '#171217')],
  // The calls in a list start one after another without waiting for each other. Stopping a
  // recording needs the recording itself, so it hangs on the promise of the start.
  audio: ({ createAudioPlayer, setAudioMode, startAudioRecording }: typeof import('@/platform/sound/audio')) => [
    setAudioMode('recording'),
    setAudioMode('playback'),
    startAudioRecording().then((recording) => recording.stop()),
    tryOut(createAudioPlayer(WEB)),
  ],
  // Subscribing returns a function, and the second pair of brackets calls it at once. So the end
  // of a subscription is tried as well as its beginning, here and in the other modules.
  battery: ({ battery }: typeof import('@/platform/device/battery')) => [
    battery.level(),
    battery.isSaving(),
    battery.onLevel(ignore)(),
    battery.onSaving(ignore)(),
  ],
  biometrics: ({ biometrics }: typeof import('@/platform/kept/biometrics')) => [
    biometrics.isReady(),
    biometrics.confirm({ message: 'a', instead: 'b' }),
  ],
  // `stop` stands here with and without its options, since the two forms may give the native side
  // different arguments.
  callAudio: ({ callAudio }: typeof import('@/platform/sound/callAudio')) => [
    callAudio.start('video'),
    callAudio.onRoutes(ignore)(),
    callAudio.onInterruption(ignore)(),
    callAudio.choose('earpiece'),
    callAudio.forceSpeaker(true),
    callAudio.startRingback(),
    callAudio.stopRingback(),
    callAudio.startRingtone(40, [0, 600, 400]),
    callAudio.stopRingtone(),
    callAudio.stop({ busyTone: true }),
    callAudio.stop(),
  ],
  clipboard: ({ clipboard }: typeof import('@/platform/device/clipboard')) => [clipboard.write('a'), clipboard.read()],
  couplesLock: ({ findCouplesLock }: typeof import('@/platform/kept/couplesLock')) => {
    const lock = findCouplesLock();
    return [lock.setLockedRoom(null), lock.setSecure(true), lock.setSecure(false)];
  },
  // Each step waits for the one before: the table has to be there before the row, and the row
  // before the question. If one of them fails, the function itself rejects, and the test fails
  // before it gets a list to settle.
  database: async ({ openDatabase, renewDatabase, deleteDatabases }: typeof import('@/platform/kept/database')) => {
    const database = await openDatabase('a.db');
    await database.exec('create table notes (text, at integer)');
    // The second value is far above 2,147,483,647, the largest whole number of 32 bits, so the way
    // to the database has to carry numbers of that size.
    await database.transaction(() => database.run('insert into notes values (?, ?)', ['a', 1_700_000_000_000]));
    await database.all('select * from notes where at > ?', [1]);
    return [renewDatabase('a.db'), deleteDatabases()];
  },
  // `write` gets a text and then bytes, as the two may take different ways to the native side. The
  // writer can be used only after `openWriter` has answered, hence the `then`.
  files: ({ files }: typeof import('@/platform/files/files')) => [
    files.readText(FILE),
    files.readBytes(FILE),
    files.readPart(FILE, 0, 10),
    files.write(FILE, 'a'),
    files.write(FILE, new Uint8Array(1)),
    files.openWriter(FILE).then((writer) => writer.write(new Uint8Array(1))),
    files.copy(FILE, OTHER),
    files.move(FILE, OTHER),
    files.remove(FILE),
    files.size(FILE),
    files.list('file:///data/'),
    files.freeSpace(),
    files.saveToFolder(FILE, 'a.jpg', 'image/jpeg'),
    files.openElsewhere(FILE, 'image/jpeg'),
  ],
  gallery: ({ saveToGallery }: typeof import('@/platform/pictures/gallery')) => [saveToGallery(FILE)],
  // Crop, resize and turn go into one `edit`, so a single call tries the arguments of all three.
  // The resize names only a width, which leaves the height out of what is passed.
  images: ({ images }: typeof import('@/platform/pictures/images')) => [
    images.size(FILE),
    images.edit(
      FILE,
      [{ crop: { x: 1, y: 2, width: 3, height: 4, of: 9 } }, { resize: { width: 9 } }, { rotate: 90 }],
      {
        type: 'webp',
        quality: 0.8,
      },
    ),
  ],
  keepAwake: ({ keepAwake }: typeof import('@/platform/screen/keepAwake')) => [keepAwake()()],
  keyboard: ({ keyboard, goOnTyping }: typeof import('@/platform/keys/keyboard')) => [
    keyboard.isShown(),
    keyboard.follow(ignore)(),
    keyboard.onTyping(ignore)(),
    keyboard.onHeight(ignore)(),
    keyboard.field(),
    goOnTyping(null),
  ],
  location: ({ location }: typeof import('@/platform/place/location')) => {
    // `as const` keeps 'high' a literal type. Without it the spreads below would offer any string
    // as the accuracy, and the call would not compile.
    const often = { accuracy: 'high', minDistance: 9.5, minTime: 1000 } as const;
    const rarely = { deferDistance: 9, deferTime: 1000, mayPause: true };
    // Gives the name 'a' its work before `startUpdates`, `hasUpdates` and `stopUpdates` use that
    // name.
    location.defineUpdates('a', async () => {});
    return [
      location.isOn(),
      location.lastKnown(1000),
      location.current('balanced'),
      location.watch(1000, ignore),
      location.placeAt({ latitude: 1, longitude: 2 }),
      location.startUpdates('a', { ...often, ...rarely, notice: { title: 'a', body: 'b' } }),
      location.startUpdates('a', { ...often, ...rarely, notice: null }),
      location.hasUpdates('a'),
      location.stopUpdates('a'),
    ];
  },
  movingPicture: ({ forgetPictures }: typeof import('@/platform/pictures/movingPicture')) => [forgetPictures()],
  network: ({ network }: typeof import('@/platform/device/network')) => [
    network.isConnected(),
    network.watch(WEB, ignore)(),
  ],
  // The first channel has every option that is tried here and the second only four, so left-out
  // options are tried too. In the same way `post` is called once without an `id` and once with
  // one.
  notifications: ({ notifications }: typeof import('@/platform/background/notifications')) => [
    notifications.setChannel({
      id: 'a',
      name: 'A',
      importance: 'max',
      sound: 'a.wav',
      vibration: [0, 9],
      vibrates: true,
      rings: true,
      isPublic: true,
    }),
    notifications.setChannel({ id: 'b', name: 'B', importance: 'default', sound: 'default' }),
    notifications.post({ channel: 'a', title: 'a', body: 'b', data: { c: 'd' } }),
    notifications.post({ id: 'e', channel: 'a', title: 'a', body: 'b', data: {} }),
    notifications.shown(),
    notifications.dismiss('a'),
    notifications.lastTap(),
    notifications.runInBackground('a'),
    notifications.pushToken(),
    notifications.onPushToken(ignore)(),
    notifications.unregister(),
    notifications.present(() => ({ banner: true, list: true, sound: true }))(),
    notifications.onArrival(ignore)(),
    notifications.onTap(ignore)(),
  ],
  // Makes twelve calls from six names: 'camera', for example, becomes `read('camera')` and
  // `ask('camera')`. `flatMap` puts the pairs into one flat list, which the test needs to settle
  // each call.
  permissions: ({ permissions }: typeof import('@/platform/device/permissions')) =>
    (['location', 'backgroundLocation', 'notifications', 'microphone', 'camera', 'bluetooth'] as const).flatMap(
      (permission) => [permissions.read(permission), permissions.ask(permission)],
    ),
  picker: ({ picker }: typeof import('@/platform/pictures/picker')) => [
    picker.fromLibrary({ kinds: ['photo', 'video'], limit: 5 }),
    picker.fromLibrary({ kinds: ['photo'], crop: [1, 1] }),
    picker.fromCamera({ kind: 'video', maxSeconds: 60 }),
    picker.documents(),
    picker.interrupted(),
  ],
  random: ({ randomBytes, uuid }: typeof import('@/platform/kept/random')) => [randomBytes(4), uuid()],
  secrets: async ({ secrets }: typeof import('@/platform/kept/secrets')) => {
    await secrets.write('a', 'b');
    // Four letters a thousand times make 4,000 characters, written over the short value under the
    // same key. A wrapper that handles long values in another way has to go that way here. The
    // read and the removal come after it, as the write is awaited.
    await secrets.write('a', 'long'.repeat(1_000));
    return [secrets.read('a'), secrets.keys(), secrets.remove('a')];
  },
  sessionStore: async ({ sessionStore }: typeof import('@/platform/kept/sessionStore')) => {
    await sessionStore.setItem('a', 'b');
    await sessionStore.setItem('c', 'd');
    await sessionStore.getItem('a'); // no longer the one that it remembers
    return [sessionStore.removeItem('a')];
  },
  sharing: ({ sharing }: typeof import('@/platform/files/sharing')) => [
    sharing.file(FILE, { type: 'image/jpeg', title: 'a' }),
    sharing.file(FILE),
    sharing.text('a'),
  ],
  storage: async ({ storage }: typeof import('@/platform/kept/storage')) => {
    await storage.write('a', 'b');
    await storage.read('a');
    return [storage.readMany(['a', 'b']), storage.keys('a'), storage.remove('a')];
  },
  // Opens a screen once with nothing but an action and once with every field, so both left-out and
  // given values reach the native side.
  systemScreens: ({ systemScreens }: typeof import('@/platform/device/systemScreens')) => [
    systemScreens.openAppSettings(),
    systemScreens.open({ action: 'a' }),
    systemScreens.open({ action: 'a', data: 'b', packageName: 'c', className: 'd', extra: { e: 'f' } }),
  ],
  transfers: ({ download, upload }: typeof import('@/platform/files/transfers')) => [
    download(WEB, FILE, { headers: { a: 'b' }, onProgress() {} }),
    upload(WEB, FILE, { method: 'POST', headers: { a: 'b' }, onProgress() {} }),
  ],
  updates: ({ updates }: typeof import('@/platform/background/updates')) => [
    updates.check(),
    updates.fetch(),
    updates.isPending(),
    updates.onPending(ignore)(),
    updates.restart(),
  ],
  video: ({ createVideoPlayer, forgetVideos }: typeof import('@/platform/pictures/video')) => [
    tryOut(createVideoPlayer({ uri: WEB, headers: { a: 'b' }, isKept: true })),
    forgetVideos(),
  ],
  videoFiles: ({ videoFiles }: typeof import('@/platform/pictures/videoFiles')) => [
    videoFiles.compress(FILE, { bitRate: 1_000_000, longSide: 9 }),
    videoFiles.facts(FILE),
    videoFiles.stills({ uri: WEB }, [0, 500], { width: 9 }),
  ],
  // Goes through a whole call in the order that WebRTC asks for: media, peer, tracks, offer,
  // answer, candidate, and only then the changes to a running connection. Most steps need what an
  // earlier one gave, so they are awaited instead of listed.
  webrtc: async ({ webrtc }: typeof import('@/platform/sound/webrtc')) => {
    const camera = { facing: 'user', width: 640, height: 480, frameRate: 24 } as const;
    const opened = await webrtc.openMedia({ microphone: true, camera });
    const screen = await webrtc.openScreen(0.5);
    // A refusal has no `stream`, so this check is also what lets the types through below. Throwing
    // makes the test fail instead of passing with most of its calls left out.
    if (opened.status !== 'open' || screen.status !== 'open') throw new Error('The phone has refused.');
    const { stream } = opened;
    const options = { iceServers: [{ urls: ['stun:a'] }], bundlePolicy: 'max-bundle' as const };
    const peer = webrtc.createPeer(options);
    peer.addEventListener('track', ignore);
    // The sound tracks are spread first, so with one track of each kind `sound` is the
    // microphone's and `picture` the camera's.
    const [sound, picture] = [...stream.getAudioTracks(), ...stream.getVideoTracks()];
    if (!sound || !picture) throw new Error('A track is missing.');
    peer.addTrack(sound, stream);
    const transceiver = peer.addTransceiver('video', { direction: 'sendrecv', streams: [stream] });
    // This assignment and the next one count as calls: in react-native-webrtc `direction` and
    // `enabled` are setters that tell the native side.
    transceiver.direction = 'sendonly';
    sound.enabled = false;
    const offer = await peer.createOffer({ iceRestart: true });
    // The local offer has to be set before the remote answer, for an answer is valid only while an
    // offer is open.
    await peer.setLocalDescription(offer);
    await peer.setRemoteDescription({ type: 'answer', sdp: 'v=0' });
    await peer.addIceCandidate({ candidate: 'a', sdpMid: '0', sdpMLineIndex: 0 });
    peer.setConfiguration(options);
    const { sender, receiver } = transceiver;
    await sender.replaceTrack(picture);
    // WebRTC wants back the object that `getParameters` gave, so its encodings are changed in
    // place. Without encodings the loop does nothing and only the preference changes.
    const parameters = sender.getParameters();
    for (const encoding of parameters.encodings) Object.assign(encoding, { maxBitrate: 450_000, maxFramerate: 24 });
    parameters.degradationPreference = 'maintain-framerate';
    await sender.setParameters(parameters);
    await Promise.all([peer, sender, receiver].map((one) => one.getStats()));
    webrtc.wakeCamera(stream);
    await webrtc.switchCamera(stream);
    const shown = webrtc.createStream(stream.getTracks());
    // `shown` is made from the tracks of `stream`, so stopping those covers both. The screen has a
    // track of its own, which is stopped along with them.
    for (const track of [...stream.getTracks(), ...screen.stream.getTracks()]) track.stop();
    webrtc.releaseStream(shown);
    // Closing comes last, since the calls above need an open peer. The list is there because the
    // test settles a list; a value that is no promise counts as fulfilled.
    return [peer.close()];
  },
};

/* What packages must answer to be asked further. All else answers an empty list. */

class Image extends SharedObject {
  saveAsync() {
    return { uri: FILE, width: 9, height: 9 };
  }
}
/**
 * An edited picture comes out of a chain: `manipulate` gives a Context, its `renderAsync` an
 * Image, and the `saveAsync` of that the new file. An empty list at one of these steps would lack
 * the method that the next step calls.
 */
class Context extends SharedObject {
  renderAsync() {
    return new Image();
  }
}
/**
 * Answers one picture however many moments are asked for; `stills` above asks for two.
 */
class VideoPlayer extends SharedObject {
  generateThumbnailsAsync() {
    return [new Image()];
  }
}
class FileSystemFileHandle extends SharedObject {
  size = 9;
}
/**
 * Says that it exists both as a property and through `info`, so a wrapper may ask either way and
 * go on to read, copy or move.
 */
class FileSystemFile extends SharedObject {
  exists = true;
  constructor(readonly uri: string) {
    super();
  }
  info() {
    return { exists: true, size: 9 };
  }
  open() {
    return new FileSystemFileHandle();
  }
}
const granted = () => ({ granted: true });
/**
 * By module and then by function. The classes go in whole: `createExpo` finds the methods that
 * they already have and puts its check of the arguments before them. A function that gives null
 * really answers null; only a name without a function falls back to the empty list.
 */
const answers = {
  ExpoImage: { loadAsync: () => new SharedObject() },
  ExpoImageManipulator: { Image, Context, manipulate: () => new Context() },
  ExpoLocation: { getCurrentPositionAsync: () => ({ coords: {} }), getLastKnownPositionAsync: () => null },
  ExpoMediaLibraryNext: { requestPermissionsAsync: granted },
  ExponentImagePicker: { requestCameraPermissionsAsync: granted },
  ExpoNotificationsEmitter: { getLastNotificationResponse: () => null },
  ExpoVideo: { VideoPlayer },
  NotificationsServerRegistrationModule: { getRegistrationInfoAsync: () => null },
  FileSystem: { FileSystemFile, FileSystemFileHandle },
};

/** A module whose functions leave the set once they are called. */
function watched(module: object, unused: Set<string>): object {
  const parts = Object.entries(module).map(([name, part]) => {
    // Goes into objects, so for `{ clipboard: { write, read } }` the set gets `write` and `read`.
    // The names stand there without their object. The check for a value keeps null out, whose
    // `typeof` is 'object' too.
    if (typeof part === 'object' && part) return [name, watched(part, unused)];
    // Names like `Field` or `useField` pass through uncounted, while `createPeer` is counted.
    if (typeof part !== 'function' || /^(use)?[A-Z]/.test(name)) return [name, part]; // what draws is for journeys
    unused.add(name);
    // The name leaves the set before the work starts, so a call that throws counts as made. The
    // function is called without its object, so it must not rely on `this`.
    return [name, (...args: unknown[]) => (unused.delete(name), part(...args))];
  });
  return Object.fromEntries(parts);
}

let phone: Phone;
// Vitest runs the function that `beforeAll` returns after the last test, which is how the phone is
// ended.
beforeAll(async () => {
  const config = { extra: { supabaseUrl: WEB, supabaseAnonKey: 'a' }, android: { googleServicesFile: 'a' } };
  phone = openApp(await loadNativeSide(), config, { hasScreen: false, answers, silence: [] });
  return phone.end;
});

it.each(Object.keys(uses) as (keyof typeof uses)[])(
  'lets src/platform/%s give the native side only what its Kotlin takes',
  async (name) => {
    // The list of faults grows over all the tests. If three stand there already, `slice(3)` below
    // leaves those of this test.
    const before = phone.faults.length;
    const { platform } = phone.global as unknown as { platform: Record<string, never> };
    const unused = new Set<string>();
    // `platform[name]` is a getter that loads the module as it is read. The `await` takes both
    // kinds of use: a plain list passes through, and an async one gives its list later.
    const calls = await uses[name](watched(platform[name] as never, unused) as never);
    // Waits for every call, where `Promise.all` would stop at the first rejection and hide the
    // rest.
    const errors = (await Promise.allSettled<unknown>(calls)).flatMap((outcome) =>
      outcome.status === 'rejected' ? [String(outcome.reason)] : [],
    );
    // Read only after the calls have settled, so that faults from their later steps are in it.
    const faults = phone.faults.slice(before).map(({ message }) => message);
    expect([...faults, ...errors]).toEqual([]);
    // Fails when a module gets a function that `uses` doesn't call yet.
    expect([...unused], 'functions without a call here').toEqual([]);
  },
);
