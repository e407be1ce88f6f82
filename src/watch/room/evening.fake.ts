/*
 * Plays a backend, the line between phones and the phones themselves in memory, so that rooms from
 * `createWatchRoom` can run against one another. What a room says goes through `send`, which may
 * refuse, lose, double or delay it, and arrives by way of `lines`. What a room stores or asks goes
 * through `answer` to maps that the phones share. `draw` plays the stage and hands the room a fake
 * player whenever another film is opened. Waiting rests on `setTimeout` and chance on the given
 * `random`, so fake timers and a seeded source make an evening repeatable.
 */
import { fakeWebRtc } from '@/calls/session/webrtc.fake';
import type { RoomMember } from '@/rooms/room';
import type { WatchHistoryEntry, WatchSession } from '../data/sessions';
import { type FakePlayer, fakePlayer } from '../players/player.fake';
import { itemKey } from '../rules/items';
import type { WatchEvent, WatchItem } from '../watch';
import type { WatchControl } from '../watchControl';
import type { WatchCalls } from './core';
import { createWatchRoom } from './createWatchRoom';

/**
 * The id is filled up to 11 characters, so "Up" becomes "Up" with nine underscores. The same name
 * gives the same id, and so two phones that pick it have the same film.
 */
export const film = (name: string): WatchItem => ({
  source: 'youtube',
  videoId: name.padEnd(11, '_'),
  url: null,
  title: name,
});

type Way = {
  random(): number;
  /** How long an event is on its way, in ms. */
  delay?(): number;
  /** How many are lost, and how many come twice, from 0 to 1. */
  lost?: number;
  doubled?: number;
  player?: Partial<Parameters<typeof fakePlayer>[2]>;
  circle?: string | null;
};

const OPEN: WatchControl = { mode: 'everyone', chosen: [], canControl: true, canManage: false, applies: true };

/** A room on a backend, the way to it, and the phones of those who are in it. */
export function fakeEvening(way: Way) {
  const { random, delay = () => 50, lost = 0, doubled = 0, circle = null } = way;
  const sessions = new Map<string, WatchSession>();
  const entries = new Map<string, WatchHistoryEntry>();
  const lines = new Map<string, (event: WatchEvent) => void>();
  const peopleChanges = new Set<() => void>();
  const members: string[] = [];

  const world = {
    /** Everything that was said, in its order. */
    said: [] as WatchEvent[],
    reported: [] as unknown[],
    wakes: 0,
    sessions,
    entries,
    /** Who may not play, pause and skip for everybody. */
    viewersOnly: new Set<string>(),
    isCut: false,
    /** The next phones hear the room already, as the app's banner does. */
    isHeard: false,
    members,
    // Ends the membership and not the phone: `send` passes over whoever isn't in `members`, but
    // what is already on its way to them still arrives. A phone that just closes the room calls
    // its own `leave` and stays a member.
    leaveRoom(userId: string) {
      members.splice(members.indexOf(userId), 1);
      peopleChanges.forEach((tell) => tell());
    },
    phone,
  };

  // Reads or writes at the end of the delay, not at the call. Two writes can therefore land in the
  // other order, and a cut that begins during the wait fails the call before it changes anything.
  // Events on the line don't pass through here, so `isCut` doesn't stop them.
  const answer = async <T>(read: () => T): Promise<T> => {
    await new Promise((resolve) => setTimeout(resolve, delay()));
    if (world.isCut) throw new TypeError('Failed to fetch');
    return read();
  };
  const member = (userId: string) => ({ userId, name: userId }) as RoomMember;

  function phone(me: string) {
    // Somebody who returns gets a new phone but is still a member, and a second entry would bring
    // them each event twice.
    if (!members.includes(me)) members.push(me);
    const fronts = new Set<(inFront: boolean) => void>();
    let inFront = true;
    let isTalkBeginning = false;
    const mayControl = () => !world.viewersOnly.has(me);
    const refuse = () => {
      throw new Error('not_allowed_to_control');
    };

    const media = fakeWebRtc(me);
    const calls: WatchCalls = {
      line(_room, _me, onEvent, onStatus, onRefused) {
        let isOpen = false;
        const join = () => {
          isOpen = true;
          lines.set(me, onEvent);
          onStatus('joined');
        };
        // When the room is heard already, `join` runs before `line` has returned, so `onStatus` is
        // called while the caller has no handle yet. `joining` is then undefined, and closing has
        // no timer to clear.
        const joining = world.isHeard ? join() : setTimeout(join, delay());
        return {
          status: () => (isOpen ? 'joined' : 'joining'),
          close() {
            if (joining) clearTimeout(joining);
            // A phone that came back under the same name has put its own listener here, which a
            // late close of the old line must leave alone.
            if (lines.get(me) === onEvent) lines.delete(me);
          },
          send(event) {
            // Whoever only watches may still greet, react and take part in a relay. Anything else
            // is refused a little later, and isn't added to `said`.
            const moves = event.kind !== 'here' && event.kind !== 'react' && event.kind !== 'relay';
            if (moves && !mayControl())
              return void setTimeout(() => onRefused(new Error('not_allowed_to_control')), 50);
            // Noted before chance decides who gets it, so `said` also holds events that were lost
            // on the way.
            world.said.push(event);
            for (const to of members) {
              if (to === me || random() < lost) continue;
              // The condition draws anew on each pass. The first copy goes out whatever is drawn,
              // since 0 is below both 1 and 2; the second draw decides on a second copy, and a
              // third never follows.
              for (let copy = 0; copy < (random() < doubled ? 2 : 1); copy++) {
                // Each copy has its own delay, so events can overtake one another. The line is
                // looked up on arrival: who has left by then hears nothing, and who has returned
                // hears it on the new line. The clone keeps phones from sharing an object.
                setTimeout(() => lines.get(to)?.(structuredClone(event)), delay());
              }
            }
          },
        };
      },
      readSession: () => answer(() => sessions.get('room') ?? null),
      saveSession: (_room, place) =>
        answer(() => {
          // Asked when the write lands, so a right that was lost on the way counts as lost.
          if (!mayControl()) refuse();
          sessions.set('room', { roomId: 'room', ...place, updatedBy: me, updatedAt: Date.now() });
        }),
      saveProgress: (_room, { item, position, duration, together }) =>
        answer(() => {
          // The last minute counts as the end: of 600 seconds, 540 is finished and 539 isn't. An
          // unknown duration never is, nor is a live film, whose duration is Infinity.
          const finished = duration !== null && position >= duration - 60;
          const times = {
            updatedAt: Date.now(),
            togetherAt: together ? Date.now() : null,
            aloneAt: together ? null : Date.now(),
          };
          const found = { thumbnail: 'https://x', sourceName: 'YouTube' };
          // One entry for each user and film, so a later save replaces the earlier one along with
          // its times.
          const id = `${me} ${itemKey(item)}`;
          entries.set(id, { id, userId: me, item, position, duration, together, finished, ...times, ...found });
        }),
      readHistory: () => answer(() => [...entries.values()].sort((a, b) => b.updatedAt - a.updatedAt)),
      fillDetails: () => answer(() => undefined),
      forget: (id) => answer(() => void entries.delete(id)),
      readControl: () => answer(() => ({ ...OPEN, canControl: mayControl() })),
      readMembers: () => answer(() => members.map(member)),
      onPeopleChange(_room, _me, listener) {
        const tell = () => listener();
        peopleChanges.add(tell);
        return () => void peopleChanges.delete(tell);
      },
      scanLink: (url) => answer(() => ({ ok: false, message: '', page: { title: url } })),
      resolveLink: (text) => answer(() => ({ ok: true, item: film(text) })),
      describeItem: () => answer(() => ({ title: null, thumbnail: null, sourceName: null })),
      // Answers how often anybody was woken so far, which is at least 1, so a caller never hears
      // that nobody was told.
      wake: () => answer(() => ++world.wakes),
      syncServerClock: () => answer(() => undefined),
      serverNow: Date.now,
      isInFront: () => inFront,
      pausesForTalk: () => isTalkBeginning,
      onFrontChange(listener) {
        fronts.add(listener);
        return () => void fronts.delete(listener);
      },
      readClipboard: async () => '',
      readIce: async () => [],
      capture: media.webrtc,
      report: (error) => void world.reported.push(error),
    };

    // a phone remembers things by the room, and here all phones are one
    const room = createWatchRoom({ roomId: `room on the phone of ${me}`, me, name: me, circle }, calls);
    let player: FakePlayer | null = null;
    let shown = 0;

    /** The stage: it shows a new player for each film. */
    function draw() {
      const opened = room.opened.get();
      // `opened` is also set anew when only the title was found. The key stays the same then, and
      // the player must go on undisturbed.
      if (opened?.key === shown) return;
      takeAway();
      shown = opened?.key ?? 0;
      if (opened) bring();
    }
    function bring() {
      const start = room.opened.get()?.start ?? 0;
      player = fakePlayer(start, room.playerEvents, { random, loadMs: 300, ...way.player });
      room.takePlayer(player.handle);
    }
    function takeAway() {
      player?.end();
      player = null;
      room.takePlayer(null);
    }
    // Comes before `start`, or a film that opens during the start would get no player.
    const undraw = room.opened.subscribe(draw);
    const end = room.start();

    return {
      me,
      room,
      calls,
      media,
      player: () => player,
      takeAway,
      bring,
      /** Talk takes the phone's sound, which pauses the player. */
      async beginTalk() {
        // Set before the press, so that a room which asks on hearing of the pause learns that talk
        // caused it.
        isTalkBeginning = true;
        if (player?.plays()) player.press();
        await new Promise((resolve) => setTimeout(resolve, 3_000));
        isTalkBeginning = false;
      },
      lookAway(on: boolean) {
        inFront = !on;
        player?.freeze(on);
        fronts.forEach((tell) => tell(inFront));
      },
      leave() {
        // The room ends first, while its player is still there, and only then the stage and the
        // player go.
        end();
        undraw();
        player?.end();
      },
    };
  }

  return world;
}

export type Phone = ReturnType<ReturnType<typeof fakeEvening>['phone']>;
