/*
 * Draws the sharing screen, the battery screen and smaller parts of them in fixed states, filled
 * with made-up circles and people. The two screens stand in `SignedIn` and get their data from
 * `answers`, functions keyed by what is asked for. The smaller parts stand in `LookPage` and get
 * everything as props.
 */
import type { ToneKey } from '@/backend/models/tone';
import { LookPage } from '@/testing/lookPage';
import { BatteryScreen } from '../BatteryScreen';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { SharingScreen } from '../SharingScreen';
import { BatteryPreview } from './BatteryPreview';
import { LiveLocation } from './LiveLocation';
import { circleOf, idOf, ME, SignedIn } from '@/testing/signedIn';

/**
 * The order counts: `answers` goes by the index of a circle when it decides what is shared there.
 * 'Us' is the one that becomes a couple's circle.
 */
const names = ['Family', 'The people who walk on Sunday mornings', 'Us', 'Choir', 'Neighbours', 'Old flat'];
const rooms = names.map((name, i) => circleOf(i, name, name === 'Us' ? 'couple' : 'friends'));

/**
 * The first of them is the user: `answers` gives index 0 the id `ME` in every circle.
 */
const people: [string, ToneKey][] = [
  ['Ines', 'sage'],
  ['Tomás', 'rose'],
  ['Noor', 'sand'],
  ['Ada', 'sage'],
  ['Sam', 'ink'],
];

/** What the backend tells somebody who shares a little more with each circle. */
const answers = (exact: boolean, history: boolean) => ({
  // Asked in two ways, told apart by `user_id` in the query. With it come the user's own settings,
  // one row per circle: circle 1 shares only the glow, circle 2 also place, activity and battery.
  // Without it come the people: person 3 of circle 2 has membership 2 * 10 + 3 + 200 = 223, but
  // user 303 in every circle. Ten ids per circle are enough while there are no more than ten
  // people.
  memberships: ({ url }: { url: URL }) =>
    rooms.flatMap<object>(({ id }, i) =>
      url.searchParams.has('user_id')
        ? {
            constellation_id: id,
            share_place: i !== 1,
            share_glow: true,
            share_activity: i % 2 === 0,
            share_battery: i > 1,
            battery_when_low: true,
            share_exact: exact && i === 0,
            blur_at_home: history,
            keep_history: history,
          }
        : people.map(([display_name, hex_tone], n) => ({
            id: idOf(i * 10 + n + 200),
            constellation_id: id,
            user_id: n === 0 ? ME : idOf(n + 300),
            profiles: { display_name, hex_tone },
          })),
    ),
  // 301 is the person at index 1, Tomás. 999 belongs to nobody in `people`, so `readWatchers` has
  // to name them 'Someone who left'.
  movement_watches: () => [{ watcher_id: idOf(301) }, { watcher_id: idOf(999) }],
});

/**
 * `count` cuts only the circles that the user is in; the answers still speak of all six. `history`
 * also decides whether the place is blurred at home.
 */
const sharing = (count: number, { exact = false, history = true, paused }: Partial<Sharing> = {}) => (
  <SignedIn rooms={rooms.slice(0, count)} answers={answers(exact, history)} paused={paused}>
    <SharingScreen />
  </SignedIn>
);
type Sharing = { exact: boolean; history: boolean; paused: number };

export const Two = () => sharing(2);
export const Six = () => sharing(6, { exact: true });
export const Paused = () => sharing(3, { paused: 45, history: false });
export const NoCircle = () => sharing(0);

export const Battery = () => (
  <SignedIn
    rooms={rooms}
    answers={{
      // This answer doesn't look at the query: the same single row comes back however memberships
      // are asked for.
      memberships: () => [{ share_battery: true, battery_when_low: false, constellations: { kind: 'friends' } }],
    }}
  >
    <BatteryScreen />
  </SignedIn>
);

export const BatteryLines = () => (
  <LookPage>
    <BatteryPreview isShared name="Ines" photo={null} mode="low" pct={7} />
    <BatteryPreview isShared name="Ines" photo={null} mode="low" pct={64} />
    <BatteryPreview isShared name="Ines" photo={null} mode="always" pct={100} />
    <BatteryPreview isShared name="Ines" photo={null} mode={null} pct={null} />
  </LookPage>
);

/**
 * Months count from zero, so this is 1 May at 21:05 local time. A fixed time keeps the ages on the
 * page the same whenever it is drawn.
 */
const now = new Date(2026, 4, 1, 21, 5).getTime();
/**
 * Measured 130 seconds before `now`, at 21:02:50, and good for two and a half hours after it,
 * until 23:35.
 */
const fix: ExactFix = {
  lat: 38.7119,
  lng: -9.1302,
  accuracyM: 8,
  speedMps: 6,
  headingDeg: null,
  motion: 'cycling',
  fixedAt: new Date(now - 130_000).toISOString(),
  expiresAt: new Date(now + 9_000_000).toISOString(),
};
const none = () => {};
const legs = [
  { mode: 'driving', metres: 5400, seconds: 780 },
  { mode: 'walking', metres: 4100, seconds: 3300 },
  { mode: 'running', metres: 4100, seconds: 1500 },
] as const;

export const Live = () => (
  <LookPage>
    <LiveLocation
      name="Tomás"
      fix={fix}
      distance="4.1 km"
      place="Graça"
      now={now}
      travel={{ busy: false, legs, asOf: fix.fixedAt, problem: null, onAsk: none }}
      watch={{ on: true, problem: null, onChange: none }}
    />
  </LookPage>
);
Live.shortNames = /^How far /; // the button then says what a press does now

/**
 * The same part with all that may be missing left out: no motion, distance, place or travel times,
 * and a watch that is neither on nor off because reading it failed.
 */
export const LiveWithout = () => (
  <LookPage>
    <LiveLocation
      name="Maximiliana Fernandes"
      fix={{ ...fix, motion: null }}
      distance={null}
      place={null}
      now={now}
      travel={{ busy: true, legs: null, asOf: null, problem: "Travel times aren't set up yet.", onAsk: none }}
      watch={{ on: null, problem: "Couldn't read your alerts. Try again.", onChange: none }}
    />
  </LookPage>
);
LiveWithout.shortNames = Live.shortNames;
