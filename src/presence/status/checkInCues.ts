import { timeOf } from '@/backend/models/time';

/** What somebody's words give away: they are back home, out, on their way home or busy. */
export type Cue = 'back' | 'out' | 'coming' | 'busy';

/** A message as the cues are read from it. */
export type HeardMessage = {
  /** None for what isn't text, or no longer there. */
  body: string | null;
  createdAt: string;
  fromSelf: boolean;
};

const HOUR_MS = 3_600_000;
/** How old a message may be, and how far ahead of the phone's clock. */
const LONGEST_AGO = 12 * HOUR_MS;
const LONGEST_AHEAD = 60_000;

/** Finds any of the phrases as whole words. They are separated by commas. */
const anyOf = (...phrases: string[]) => new RegExp(`\\b(?:${phrases.join(', ').replaceAll(', ', '|')})\\b`);

/** The first row of a cue that fits says how it is told later. Being back is never told. */
const CUES: readonly { cue: Cue; said: string; heard: RegExp }[] = [
  {
    cue: 'back',
    said: '',
    heard: anyOf(
      "i'm home, im home, i am home, i'm back, im back, i am back, home now, got home, reached home",
      'just got in, don reach house, don reach home, i don reach house, i don reach home, i dey house',
    ),
  },
  {
    cue: 'out',
    said: "they're on the road",
    heard: anyOf('on the road, on road, i dey road, i dey for road, driving, in traffic, traffic'),
  },
  {
    cue: 'out',
    said: 'they were at a party',
    heard: anyOf('at the party, at a party, party, clubbing, at the club, night out'),
  },
  {
    cue: 'out',
    said: 'they were going out',
    heard: anyOf(
      "going out, heading out, i'm out, im out, stepping out, leaving now, leaving the house, traveling",
      'travelling',
    ),
  },
  { cue: 'out', said: 'they were going out', heard: anyOf('dey go, i don comot, i dey comot, comot') },
  {
    cue: 'coming',
    said: "they're on the way",
    heard: anyOf("on my way, omw, coming home, heading home, i'm coming, im coming, i dey come, i dey come house"),
  },
  {
    cue: 'coming',
    said: "they're finishing work",
    heard: anyOf('leaving work, left work, closing, closed for the day, done for the day, i don close, i dey close'),
  },
  {
    cue: 'busy',
    said: 'they were busy',
    heard: anyOf(
      'busy, in a meeting, meeting, in class, lecture, on a call, at work, i dey work, i dey office',
      "no fit talk, can't talk, cant talk",
    ),
  },
];

/** The cues in one message, each once. */
export function cuesIn(text: string): { cue: Cue; said: string }[] {
  const plain = text.toLowerCase().replace(/[\u2018\u2019\u02BC]/g, "'");
  const found = CUES.filter(({ heard }) => heard.test(plain));
  return found
    .filter(({ cue }, i) => found.findIndex((other) => other.cue === cue) === i)
    .map(({ cue, said }) => ({ cue, said }));
}

/** What the other one gave away last, cue by cue. Messages come oldest first. */
export function latestCues(messages: readonly HeardMessage[], now: number): Map<Cue, { at: number; said: string }> {
  const latest = new Map<Cue, { at: number; said: string }>();
  for (const { body, createdAt, fromSelf } of messages) {
    const at = timeOf(createdAt);
    if (fromSelf || !body || !(at >= now - LONGEST_AGO && at <= now + LONGEST_AHEAD)) continue;
    for (const { cue, said } of cuesIn(body)) {
      if (at >= (latest.get(cue)?.at ?? 0)) latest.set(cue, { at, said });
    }
  }
  const back = latest.get('back');
  for (const cue of ['out', 'coming'] as const) {
    const held = latest.get(cue);
    if (back && held && held.at <= back.at) latest.delete(cue);
  }
  return latest;
}
