/*
 * Draws the Watch room in a set of fixed states, one exported component for each, so that its
 * looks can be compared. They all go through `DrawnRoom`, which takes store values as `parts` and,
 * where needed, a circle name or a fake call. Most of them spread `paused` and override only what
 * their state is about, so a change to `paused` shows in many looks at once.
 */
import { createStore } from '@/store';
import { fakeCallState } from '@/calls/calls.fake';
import { idOf, ME } from '@/testing/signedIn';
import type { WatchHistoryEntry } from '../data/sessions';
import type { Opened } from '../room/watchRoom';
import type { WatchItem } from '../watch';
import { DrawnRoom } from './drawnRoom.fake';

const LONG = 'A very long title of a film that two people have found after looking for an hour';
/**
 * Pads short titles to the eleven characters of a YouTube id: "The lake" becomes "The lake___".
 * `padEnd` never cuts, so `LONG` stays whole.
 */
const film = (title: string): WatchItem => ({ source: 'youtube', videoId: title.padEnd(11, '_'), url: null, title });
const page = (title: string | null): WatchItem => ({
  source: 'page',
  videoId: null,
  url: 'https://films.example/one',
  title,
});
/**
 * The key is the same for all items, which is enough because a look opens only one.
 */
const open = (item: WatchItem, show: Opened['show'] = { kind: 'checking' }): Opened => ({
  key: 1,
  item,
  start: 0,
  show,
});
const here = [{ userId: idOf(2), name: 'Noor', alone: null }];
/**
 * `as const` keeps `mode` a literal, but it also makes `chosen` a readonly empty tuple. `Watcher`
 * puts a fresh array in its place.
 */
const control = { mode: 'admins', chosen: [], canControl: false, canManage: false, applies: true } as const;
/**
 * 754 seconds is 12:34, since 12 × 60 + 34 = 754, the same time that the notice in `Paused` names.
 * The duration is 90 minutes.
 */
const paused = { opened: open(film(LONG)), position: 754, duration: 5_400, ready: true, here };

export const Empty = () => <DrawnRoom />;
export const Paused = () => (
  <DrawnRoom parts={{ ...paused, notice: 'You both stopped A film at 12:34.', link: 'https://films.example/two' }} />
);
export const NobodyElse = () => (
  <DrawnRoom
    parts={{ ...paused, here: [], away: film(LONG), error: 'Nothing copied yet. Copy a video link, then press Paste.' }}
  />
);
export const Alone = () => (
  <DrawnRoom
    parts={{
      ...paused,
      mode: 'alone',
      segment: 'alone',
      playing: true,
      here: [{ userId: idOf(2), name: 'Noor', alone: { title: 'The lake', at: 305 } }],
      loadOffer: { item: film(LONG), at: 0, name: 'Noor' },
      resumeOffer: { item: film(LONG), at: 754, together: false },
    }}
  />
);
/**
 * `toUser` is the id used in `here`; `usePartnerCall` returns null for a call with anybody but the
 * partner.
 */
export const OnACall = () => (
  <DrawnRoom
    parts={paused}
    calls={{
      state: createStore(fakeCallState()),
      target: createStore({ id: 'room', name: 'Noor', toUser: idOf(2) }),
    }}
  />
);
export const Consent = () => (
  <DrawnRoom parts={{ ...paused, opened: open(page(null), { kind: 'consent', site: 'films.example' }) }} />
);
export const TheirScreen = () => (
  <DrawnRoom
    parts={{
      ...paused,
      relay: { role: 'viewer', sid: 'abc', fid: 'screen', phase: 'live' },
      screen: {
        state: 'away',
        clock: { at: 30, playing: true, d: null, v: 3, item: true, front: false, heardMs: 0 },
      },
    }}
  />
);
export const TheirPlayer = () => (
  <DrawnRoom
    parts={{
      ...paused,
      relay: { role: 'viewer', sid: 'abc', fid: 'frame', phase: 'live' },
      subtitles: {
        pick: 'same',
        cue: 'I told you so.',
        list: { cur: null, dom: false, tracks: [{ k: 't0', label: 'English', lang: 'en', bad: false }] },
      },
    }}
  />
);
/**
 * Being live with sound is what brings up the mute action. For a host, `sharing` and not `fid`
 * marks a shared screen.
 */
export const MyScreen = () => (
  <DrawnRoom
    parts={{
      ...paused,
      relay: { role: 'host', sid: 'abc', fid: 'screen', phase: 'live' },
      sharing: { hasSound: true, muted: false },
    }}
  />
);
/**
 * The film is not a page, so the card offers the screen and not the player. `mayControl` has to be
 * set, or the card stays hidden.
 */
export const CantPlay = () => (
  <DrawnRoom
    circle="Kitchen table"
    parts={{
      ...paused,
      mayControl: true,
      cantPlay: { who: { userId: idOf(2), name: 'Noor' }, asked: false },
      relayNote: { text: "Noor's phone lost the picture. Try again, or share your screen.", screenHelps: true },
    }}
  />
);
export const Watcher = () => (
  <DrawnRoom circle="Kitchen table" parts={{ ...paused, playing: true, control: { ...control, chosen: [] } }} />
);

const DAY_MS = 86_400_000;
/**
 * `n` is both the id and the age in days: `entry(3, …)` has id "3" and was updated three days ago.
 * `more` is spread last so that it can replace any default.
 */
const entry = (n: number, userId: string, item: WatchItem, more: Partial<WatchHistoryEntry>): WatchHistoryEntry => ({
  id: String(n),
  userId,
  item,
  position: 754,
  duration: 5_400,
  together: true,
  finished: false,
  updatedAt: Date.now() - n * DAY_MS,
  thumbnail: null,
  sourceName: null,
  aloneAt: null,
  togetherAt: Date.now() - n * DAY_MS,
  ...more,
});
/**
 * Mixes own and partner's entries, finished and unfinished ones, and a page that has neither title
 * nor duration.
 */
const history = [
  entry(1, ME, film(LONG), {}),
  entry(2, idOf(2), film(LONG), { finished: true }),
  entry(3, idOf(2), page(null), { duration: null, sourceName: 'films.example' }),
  entry(4, ME, film('The lake'), { finished: true }),
];

export const InHistory = () => <DrawnRoom parts={{ segment: 'history', history }} />;
InHistory.shortNames = /^Play /; // what is played, the row says already
export const EmptyHistory = () => <DrawnRoom circle="Kitchen table" parts={{ segment: 'history', history: [] }} />;
