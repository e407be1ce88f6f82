/*
 * Holds together the app's stores without its screens. `openApp` starts the session and `settle`
 * follows it: once somebody is ready, it starts their rooms, light, moments and calls. Each change
 * of the rooms then runs `showChats`, which opens or closes one `showRoom` per room, and
 * `tellPlaces`, which starts or stops the beacon. These functions share `me`, `chats`, `moments`
 * and `silence`, and `leave` undoes everything when the person changes. The object returned at the
 * end acts on this same state.
 */
import { profileOf, statusOf } from '@/account/authState';
import { createAccount } from '@/account/createAccount';
import { endOtherSessions } from '@/account/devices';
import { beforeSignOut } from '@/account/farewells';
import { onBackOnline } from '@/backend/client/online';
import { answerFlare, readFlares, sendFlares } from '@/backend/data/checkIns';
import { createIds } from '@/backend/data/storeOnce';
import { currentStay } from '@/backend/data/owner';
import { followRows } from '@/backend/realtime/rowFeed';
import { createCalls } from '@/calls/calls';
import { createSecretChat } from '@/couples/secret/secretChat';
import { secretService } from '@/couples/secret/service/appSecrets';
import { onSecret } from '@/couples/secret/service/secretBackend';
import { createReactions } from '@/expressions/reactions/reactions';
import { onReaction, readReactions, setReaction } from '@/expressions/reactions/reactionsData';
import { mlNext, mlVote } from '@/games/party/most-likely/mostLikely';
import { onCircleGame } from '@/games/sessions/data/circleGames';
import * as coupleGames from '@/games/sessions/data/coupleGames';
import { momentCalls } from '@/moments/outbox/momentCalls';
import { createMomentOutbox } from '@/moments/outbox/momentOutbox';
import * as events from '@/plans/data/events';
import * as goals from '@/plans/data/goals';
import * as lists from '@/plans/data/lists';
import { createReading } from '@/rooms/reading';
import { keepBeacon } from '@/presence/beacon/keepBeacon';
import { forgetBeacon, notePause } from '@/presence/beacon/lastBeacon';
import { createLight } from '@/presence/beacon/light';
import { lightCalls } from '@/presence/beacon/lightCalls';
import { readCachedReactions, saveCachedReactions } from '@/rooms/cache/messageCache';
import { keptLedger } from '@/rooms/ledger/keptLedger';
import { createLedger } from '@/rooms/ledger/ledger';
import { readEntries } from '@/rooms/ledger/ledgerData';
import { removeMember } from '@/rooms/members';
import { blockPerson } from '@/rooms/people/blocks';
import { createRooms } from '@/rooms/roomsStore';
import { onBeaconChange } from '@/rooms/sharing';
import { openChat } from '@/rooms/thread/openChat';
import { queueText } from '@/rooms/thread/queueing';
import { sendLeft } from '@/rooms/thread/sendLeft';

const reactionCalls = { readReactions, setReaction, onReaction, readCachedReactions, saveCachedReactions };

const LISTS_MS = 10_000;

/** A room as its screens hold it: the chat with its reactions and check-ins, how everybody is, the lists. */
function showRoom(roomId: string, me: string) {
  const chat = openChat(roomId);
  const reactions = createReactions(roomId, me, reactionCalls);
  const checkIns = createReading(() => readFlares(roomId), 'thread.flares');
  const ledger = createLedger(roomId, { read: readEntries, keptOf: keptLedger });
  // Reads the items of every list at once. If one read fails the whole reading fails, so a part of
  // the items can't pass for all of them.
  const readItems = async () => Promise.all((await lists.readLists(roomId)).map(({ id }) => lists.readItems(id)));
  const shared = createReading(async () => (await readItems()).flat(), 'lists.read', { againMs: LISTS_MS });
  let told = 0;
  // Runs on each change of the thread. Check-ins are read again when the number of flare messages
  // differs from last time: from 2 to 3 loads once, while a text that leaves it at 3 loads
  // nothing.
  function follow() {
    const { messages } = chat.thread.state.get();
    reactions.follow(messages.map(({ id }) => id));
    const asked = messages.filter(({ kind }) => kind === 'flare').length;
    if (asked !== told) void checkIns.load();
    told = asked;
  }
  // An answer changes a flare's row without adding a message, so `follow` would miss it. Gaps and
  // joins read again too, as updates may have passed unheard meanwhile.
  const again = () => void checkIns.load();
  // Each start or subscription gives back its own undoing, which `close` runs. Whatever is added
  // to a room belongs in this list, or it would go on after the room is closed.
  const releases = [
    chat.start(),
    reactions.start(),
    chat.thread.state.subscribe(follow),
    checkIns.start(),
    followRows({
      name: `flares:${roomId}`,
      table: 'flares',
      changes: ['UPDATE'],
      filter: `constellation_id=eq.${roomId}`,
      onRow: again,
      onGap: again,
      onJoin: again,
    }),
    ledger.start(),
    onBeaconChange(roomId, me, () => void ledger.refresh()),
    shared.start(),
  ];
  return { ...chat, reactions, checkIns, ledger, lists: shared, close: () => releases.forEach((release) => release()) };
}

function openMoments() {
  // Ties the outbox to whoever is signed in at this moment, so it must be made anew for each
  // person, as `settle` does.
  const { userId: owner, isHere: isCurrent } = currentStay();
  return createMomentOutbox(momentCalls, { owner, isCurrent });
}

/** The app without its screens, as its providers hold it together: who is signed in, their rooms and every chat. */
export function openApp() {
  const { session, actions } = createAccount();
  const rooms = createRooms();
  const calls = createCalls();
  const chats = new Map<string, ReturnType<typeof showRoom>>();
  let me: string | undefined;
  let moments: ReturnType<typeof openMoments> | null = null;
  let leave = () => {};
  // Null says that the rooms aren't known, which differs from an empty list, that of somebody
  // without rooms.
  const light = createLight(lightCalls, () =>
    rooms.loaded.get() && !rooms.failed.get() ? rooms.allRooms.get() : null,
  );
  // Stops the beacon, and tells by being null that none is running.
  let silence: (() => void) | null = null;

  /** Tells the others where the phone is, but for a pause. */
  function tellPlaces() {
    const { darkUntil } = light.pause.get();
    const isDark = darkUntil !== null && darkUntil > light.actions.now();
    // Stands before the early return below, so that a pause which is prolonged is noted too,
    // although the beacon stays off.
    if (isDark) void notePause(darkUntil);
    const isWanted = me !== undefined && rooms.allRooms.get().length > 0 && !isDark;
    // Acts when what is wanted differs from what is running. Several rooms changing in a row
    // therefore start one beacon, not one each.
    if (isWanted === (silence !== null)) return;
    silence?.();
    silence = isWanted ? keepBeacon(rooms.allRooms) : null;
  }

  function showChats() {
    // Without anybody signed in no room is known, so the loop below closes every chat; `leave`
    // counts on that.
    const known = me ? rooms.allRooms.get() : [];
    for (const [id, chat] of chats) {
      if (known.some((room) => room.id === id)) continue;
      chat.close();
      chats.delete(id);
    }
    // Going from rooms A and B to B and C closes A, keeps B with its state and opens C. `join` is
    // called for kept chats as well, so the outbox hears of the current member id.
    for (const { id, memberId } of known) {
      if (!chats.has(id)) chats.set(id, showRoom(id, me ?? ''));
      chats.get(id)?.outbox.join(memberId);
    }
  }

  function settle() {
    const state = session.state.get();
    // A session that isn't ready counts as nobody. If the session changes but the person stays the
    // same, everything goes on running.
    const now = statusOf(state) === 'ready' ? state.session?.user.id : undefined;
    if (now === me) return;
    // Has to come before `me` is set, because `leave` clears it. From one person straight to
    // another, all of the first is released before anything of the second starts.
    leave();
    me = now;
    if (!now) return;
    moments = openMoments();
    // The subscriptions come before `rooms.start`, so that they hear of the first rooms it brings.
    const releases = [
      rooms.allRooms.subscribe(showChats),
      rooms.allRooms.subscribe(tellPlaces),
      light.pause.subscribe(tellPlaces),
      rooms.start(now),
      light.start(),
      sendLeft(rooms.allRooms),
      moments.start(),
      calls.start({
        userId: now,
        // A function, so that calls find the name as it is when they ask, not as it was at the
        // start.
        name: () => profileOf(session.state.get())?.display_name ?? 'Someone',
        rooms: rooms.allRooms,
        hasRooms: () => rooms.loaded.get() && !rooms.failed.get(),
        go: () => {},
      }),
      beforeSignOut(calls.farewell),
    ];
    leave = () => {
      // Replaced first, so that a second call does nothing.
      leave = () => {};
      // `showChats` and `tellPlaces` read `me`. Cleared before they run, it makes them close the
      // chats and stop the beacon; `forgetBeacon` comes after, as `tellPlaces` may still note a
      // pause.
      me = undefined;
      moments = null;
      releases.forEach((release) => release());
      showChats();
      tellPlaces();
      void forgetBeacon();
    };
  }

  // Subscribed before the start, so that no change of the session goes unheard.
  session.state.subscribe(settle);
  session.start();
  return {
    status: () => statusOf(session.state.get()),
    signIn: actions.signInWithPassword,
    endOtherSessions,
    rooms: rooms.allRooms,
    calls,
    chats,

    /** Answers the id that the message will have. */
    write(roomId: string, text: string, replyTo?: string): string | undefined {
      // The id is read straight after queueing, while the new item is still the last one. Without
      // a chat for the room, or if the text isn't queued, there is none.
      const outbox = chats.get(roomId)?.outbox;
      return outbox && queueText(outbox.add, text, replyTo) ? outbox.items.get().at(-1)?.localId : undefined;
    },
    shareMoment(roomId: string, caption: string, recipients: string[]) {
      moments?.share({ kind: 'text', caption, captionAt: null, targets: [{ roomId, recipients }] });
      // Tells whether somebody was signed in to share it, not whether it has arrived.
      return moments !== null;
    },
    unsentMoments: () => moments?.items.get() ?? [],
    retryMoments: () => moments?.items.get().forEach(({ localId }) => moments?.retry(localId)),
    openSecretChat(room: string, partner: { userId: string; name: string }) {
      const chat = createSecretChat(
        { service: secretService(), listen: onSecret, onBackOnline },
        { me: me ?? '', room, partner },
      );
      // Starts at once, and `close` ends it. `leave` doesn't know of this chat, so whoever opened
      // it has to close it.
      return { ...chat, close: chat.start() };
    },
    ...light.actions,
    createIds,
    sendFlares,
    answerFlare,
    onCircleGame,
    mlVote,
    mlNext,
    removeMember,
    blockPerson,
    ...coupleGames,
    ...events,
    ...goals,
    ...lists,
  };
}

export type App = ReturnType<typeof openApp>;
