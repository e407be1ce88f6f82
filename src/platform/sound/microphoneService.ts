import { findCallWindow } from './callWindow';
import { isInFront, onFrontChange } from '../background/foreground';

/** The library sets itself up as it loads, so it waits for the first open microphone. */
const library = (): typeof import('react-native-notify-kit') => require('react-native-notify-kit');

const ID = 'talking';
/** Android ends an app whose service is told to stop while it begins anew. */
const STOPS_WITHIN_MS = 1_000;

/** The open microphones. */
const open = new Set<object>();
let isRunning = false;
let finish = () => {};
let turn = Promise.resolve();

async function start() {
  const { default: service, AndroidImportance } = library();
  // The service runs until this promise settles. It may be asked for only after the microphone was closed again.
  service.registerForegroundService(() => new Promise((resolve) => (isRunning ? (finish = resolve) : resolve())));
  await service.createChannel({ id: ID, name: 'While you talk', importance: AndroidImportance.LOW });
  await service.displayNotification({
    id: ID,
    title: "You're still connected",
    body: 'Tap to go back to Velmora.',
    android: {
      channelId: ID,
      asForegroundService: true,
      ongoing: true,
      smallIcon: 'notification_icon',
      color: '#7A3B78',
      pressAction: { id: 'default' },
    },
  });
}

async function stop() {
  await library().default.stopForegroundService().finally(finish);
  await new Promise((resolve) => setTimeout(resolve, STOPS_WITHIN_MS));
}

function follow() {
  turn = turn.then(async () => {
    const isWanted = open.size > 0;
    if (isWanted === isRunning || (isWanted && !isInFront())) return;
    isRunning = isWanted;
    try {
      await (isWanted ? start() : stop());
    } catch {
      isRunning = false; // the app has just gone behind another; the service starts when it is back
    }
  });
}

/**
 * Keeps an open microphone heard while the app is behind another one or the screen is dark: Android silences it there
 * unless a service runs that began while the app was in front. Answers the release.
 */
export function keepHeard(): () => void {
  if (findCallWindow()) return () => {}; // that module does the same
  const microphone = {};
  open.add(microphone);
  follow();
  const unfollow = onFrontChange(follow);
  return () => {
    unfollow();
    open.delete(microphone);
    follow();
  };
}
