/*
 * Feeds two sources from outside into the one ring that `incoming` holds: the data of pushes, and
 * presses on the phone's own ring screen. A push is read as a cancel or a ring and gets its route
 * from that, from whether the app is in front and from whether the ring is finished. A press is
 * taken as an intent, checked, turned into the same kind of ring, and accepted if it was an
 * answer. The function handed back lets go of every listener and timer that both have made.
 */
import { report, reported } from '@/backend/client/report';
import {
  nativeRingData,
  PUSH_GRACE_MS,
  pushColour,
  pushRingAction,
  pushRoute,
  ringFromPush,
} from '@/backend/push/ringPush';
import type { LineStatus } from '@/backend/realtime/privateLine';
import { afterAnswer, cancelAction, cancelFromPush, intentStep } from '../ring/handOver';
import { RING_FOR_MS } from '../ring/ringLimits';
import { onRingIntent, ringIntentTrusted, takeRingIntent } from '../ringIntent';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import type { Incoming } from './incoming';

type Parts = {
  incoming: Incoming;
  lineStatus(roomId: string): LineStatus | null;
  roomName(roomId: string): string;
  colours: Map<string, string>;
  go(how: 'push' | 'replace', path: string): void;
};

/** Takes the rings that come as a push, and what the user did on the phone's own ring screen, until released. */
export function followArrivals(world: CallWorld, stores: CallStores, stay: Stay, parts: Parts): () => void {
  const { native, finished } = world;
  const { incoming, roomName } = parts;
  const me = stay.userId;
  const waits = new Set<ReturnType<typeof setTimeout>>();
  const releases: (() => void)[] = [];

  function hearPush(data: unknown) {
    const cancel = cancelFromPush(data, me);
    const found = cancel ? null : ringFromPush(data, me);
    const colour = pushColour(data);
    if (found && colour) parts.colours.set(found.roomId, colour);
    const active = native.nativeOnScreen() ?? world.phone.foreground.isInFront();
    const isFinished = found !== null && finished.has(found.wire.ringId, found.wire);
    const kind = cancel ? 'cancel' : found && 'ring';
    const route = pushRoute({ kind, active, finished: isFinished });
    // `ringNatively` runs as part of this condition, so the notice is shown just when the phone's
    // own ring screen didn't take the ring.
    if (route === 'native-ring' && !native.ringNatively(nativeRingData(data))) {
      world.notices.showRing(nativeRingData(data));
    }
    if (route === 'cancel' && cancel) {
      native.cancelNativeRing(nativeRingData(data));
      // A cancel that doesn't stop the live ring is still noted in `finished`, against which later
      // ring pushes are checked.
      const action = cancelAction(cancel, incoming.current());
      if (action === 'stop') incoming.end('done');
      else finished.cancel(cancel.ringId, cancel.from);
      void world.notices.clearRing(cancel.ringId, cancel.from);
      if (cancel.why === 'gone') incoming.cancelled(cancel.ringId, cancel.from);
    }
    if (route === 'app' && found) whenKnown(found.roomId, () => ring(found, isFinished));
  }

  /** An app that was opened by a ring doesn't know its rooms yet. */
  function whenKnown(roomId: string, run: () => void) {
    const isKnown = () => stay.rooms.get().some(({ id }) => id === roomId);
    if (isKnown()) return run();
    const until = Date.now() + RING_FOR_MS;
    const release = stay.rooms.subscribe(() => {
      // There is no timer for this. The first change of the rooms after `RING_FOR_MS` merely ends
      // the subscription, and the ring is dropped.
      const isLate = Date.now() >= until;
      if (!isLate && !isKnown()) return;
      // Released before `run`, so that a further change of the rooms can't ring a second time.
      release();
      if (!isLate) run();
    });
    releases.push(release);
  }

  function ring({ roomId, wire }: NonNullable<ReturnType<typeof ringFromPush>>, isFinished: boolean) {
    const live = incoming.current();
    // The same caller with the same call key counts as the same ring even if the ring ids differ.
    const isSame = live?.userId === wire.userId && live.callKey === wire.callKey;
    const ringingThis = live?.ringId === wire.ringId || isSame;
    const action = pushRingAction({ finished: isFinished, ringingThis, lineStatus: parts.lineStatus(roomId) });
    const hear = () => incoming.hear(roomId, roomName(roomId), wire, true);
    if (action === 'now') hear();
    if (action !== 'wait') return;
    // The timer isn't called off when the ring comes another way in the meantime, so
    // `incoming.hear` has to cope with hearing it again.
    const timer = setTimeout(() => {
      waits.delete(timer);
      hear();
    }, PUSH_GRACE_MS);
    waits.add(timer);
  }

  async function hearIntent() {
    const intent = takeRingIntent();
    if (!intent || !ringIntentTrusted(intent, native.nativeRingNonceOk)) return;
    const found = ringFromPush(intent.data, me);
    if (!found) return;
    const { roomId, wire } = found;
    // The `finally` below takes this back on each way out, also when no ring is live after `hear`.
    if (intent.action === 'answer') incoming.sound.setAnswering(true);
    try {
      incoming.hear(roomId, roomName(roomId), wire, true);
      const live = incoming.current();
      if (!live || intentStep(intent.action, live, { ...wire }) !== 'answer') return;
      stores.answering.set(live);
      const result = await incoming.accept(live.kind).catch((error: unknown) => {
        report(error, 'ring.answerIntent');
        return 'failed' as const;
      });
      parts.go('replace', afterAnswer(result, live));
    } finally {
      stores.answering.set(null);
      incoming.sound.setAnswering(false);
    }
  }

  const look = () => void hearIntent().catch(reported('ring.answerIntent'));
  releases.push(world.onPush(hearPush), onRingIntent(look));
  // An intent may have been offered before the listener above was there, as when the press opened
  // the app.
  look();
  return () => {
    for (const release of releases) release();
    for (const wait of waits) clearTimeout(wait);
  };
}
