/*
 * Ties the call engine to the real app: its phone, network, notifications, sounds and backend. The
 * fixed parts stand in `world`, and `startEngine` adds what belongs to the person signed in, along
 * with listeners that live as long as the engine does. Messages that go through `noted` are
 * tracked in `underWay`, so that `farewell` can wait for them. `leave` takes the listeners down
 * again.
 */
import { ask } from '@/backend/client/ask';
import { onBackOnline } from '@/backend/client/online';
import { holdRealtime, supabase } from '@/backend/client/supabase';
import { reported } from '@/backend/client/report';
import { openAccountStorage } from '@/backend/data/accountStorage';
import { sendMessage } from '@/backend/data/messages';
import { RING_FOR_MS } from '@/backend/models/ring';
import { finishedRings } from '@/backend/push/finishedRings';
import { POSTED } from '@/backend/push/pushData';
import { clearOldRings, clearRing, showRing } from '@/backend/push/ringNotices';
import { onSoundsChange, soundsOn } from '@/backend/push/sounds';
import { wake } from '@/backend/push/wake';
import { blockedUserIds, onBlockChange } from '@/rooms/people/blocks';
import { voicePlayer } from '@/expressions/voice/voicePlayer';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { permissions } from '@/platform/device/permissions';
import { readDarkUntil } from '@/rooms/ledger/ledgerData';
import { roomMembers } from '@/rooms/members';
import { keepJsAwake } from '../phone/callService';
import * as tones from '../phone/callSounds';
import * as native from '../phone/nativeRing';
import * as telecom from '../phone/telecom';
import { ringLine, sendRing } from '../ring/ringLine';
import { ringOutcome } from '../ring/ringOutcome';
import { appRoad } from '../session/appRoad';
import { forgetRelays } from '../session/iceServers';
import { appPhone } from './appPhone';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import { type CallEngine, createEngine } from './engine';
import { createPartings, type Parting } from './partings';

/** What has been said to others and is not out yet. */
const underWay = new Set<Promise<unknown>>();

/**
 * Wraps a sender so that what it sends is tracked until it is done. The caller gets the original
 * promise and sees its failure. The tracked one swallows it, so that one failed message doesn't
 * cut short the wait in `farewell`.
 */
function noted<Args extends unknown[], Answer>(send: (...args: Args) => Promise<Answer>) {
  return (...args: Args): Promise<Answer> => {
    const sending = send(...args);
    const settled = sending.then(
      () => {},
      () => {},
    );
    underWay.add(settled);
    void settled.finally(() => underWay.delete(settled));
    return sending;
  };
}

/**
 * Hears what arrives in front, and the ring whose notification has just opened the app: its caller repeats it only every few
 * seconds.
 */
function onPush(listener: (data: unknown) => void): () => void {
  let tapped: AppNotification | null = null;
  let isOver = false;
  function look() {
    // A tap may arrive before the app is in front. It is kept, and looked at again at the next
    // change.
    if (!tapped || isOver || !isInFront()) return;
    const { data, at } = tapped;
    // Cleared first, so that one tap is passed on once, however often the app comes to the front.
    tapped = null;
    // A tap on a notification older than a ring lasts is dropped: its call is no longer ringing.
    if (data.kind === 'call' && Date.now() - at < RING_FOR_MS) listener(data);
  }
  function tap(notification: AppNotification | null) {
    tapped = notification;
    look();
  }
  const releases = [
    notifications.onArrival(({ data }) => data.style !== POSTED && listener(data)),
    notifications.onTap(tap),
    onFrontChange(look),
  ];
  // Answers later, perhaps after the release below. `isOver` then keeps the tap from reaching a
  // listener that has gone.
  notifications.lastTap().then(tap).catch(reported('ring.lastTap'));
  return () => {
    isOver = true;
    for (const release of releases) release();
  };
}

/**
 * Shared by every start. `noteState` is missing because it writes to the partings, which are made
 * anew for each person.
 */
const world: Omit<CallWorld, 'noteState'> = {
  phone: appPhone,
  road: { ...appRoad, say: noted(appRoad.say) },
  finished: finishedRings,
  sounds: { on: soundsOn, onChange: onSoundsChange },
  tones,
  native,
  notices: { showRing, clearRing },
  telecom,
  permissions,
  onPush,
  holdRealtime,
  keepJsAwake,
  ringLine,
  sendRing: noted(sendRing),
  ringOutcome,
  wake: noted(wake),
  darkUntil: readDarkUntil,
  async missedWhileDark(roomId, userId, media) {
    await ask(supabase.rpc('missed_while_dark', { p_room: roomId, p_to: userId, p_media: media }));
  },
  roomMembers,
  onBackOnline,
  blockedUserIds,
  onBlockChange,
  sendMessage,
};

/**
 * The length is left out of the request when it isn't known, rather than sent as null.
 */
const leftCall = async ({ key, device, seconds }: Parting) =>
  void (await ask(
    supabase.rpc('left_call', { p_key: key, p_device: device, ...(seconds !== null && { p_seconds: seconds }) }),
  ));

/** A call takes the sound from the voice note that plays, as soon as it rings or is made. The note keeps its place. */
function silenceNotes({ state, incoming }: CallStores): () => void {
  // Remembers whether a call was there, so the note is interrupted when one appears and not at
  // each later change. Answering a ring doesn't interrupt again as long as either store still
  // holds the call.
  let wasThere = false;
  const look = () => {
    const isThere = state.get() !== null || incoming.get() !== null;
    if (isThere && !wasThere) voicePlayer.interrupt();
    wasThere = isThere;
  };
  const releases = [state.subscribe(look), incoming.subscribe(look)];
  return () => releases.forEach((release) => release());
}

/**
 * A phone that was signed out from afar goes on hearing rings until the backend has refused it something. So it asks for
 * something at each ring, and falls silent.
 */
function askAtRings({ incoming }: CallStores): () => void {
  let last: string | undefined;
  return incoming.subscribe(() => {
    const ringId = incoming.get()?.ringId;
    // Asked once for each ring, not at each change of the store. The answer doesn't matter, but
    // `then` does: a Supabase request isn't sent until somebody waits for it.
    if (ringId && ringId !== last) void supabase.rpc('server_now').then(() => {});
    last = ringId;
  });
}

/** The calls of whoever is signed in on this phone now. */
export function startEngine(stores: CallStores, stay: Stay): CallEngine & { farewell(): Promise<void> } {
  tones.setBaseAudioMode();
  const partings = createPartings(openAccountStorage(), leftCall);
  // The engine reports its state to the partings, which use `leftCall` to tell the backend of a
  // call that was left.
  const engine = createEngine({ ...world, noteState: partings.note }, stores, stay);
  // All of this has to be released in `leave`; otherwise the listeners would go on working for
  // somebody who has signed out.
  const releases = [
    silenceNotes(stores),
    askAtRings(stores),
    onBackOnline(partings.look),
    partings.stop,
    onFrontChange((isInFront) => void (isInFront && clearOldRings())),
  ];
  partings.start();
  void clearOldRings();
  return {
    ...engine,
    // The engine leaves first, so that what it says in leaving is among the messages waited for.
    // Those that begin after the wait has started are not. The listeners stay until `leave`.
    async farewell() {
      engine.leave();
      await Promise.all(underWay);
    },
    // Stands after the spread, so it replaces the engine's own `leave` and adds the clearing up to
    // it.
    leave() {
      engine.leave();
      for (const release of releases) release();
      forgetRelays(); // the credentials were that person's
    },
  };
}
