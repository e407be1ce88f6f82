/*
 * Holds the sentences of a watch room. `watchWords` picks one of two sets with the same shape, so
 * a screen can use any entry without asking what kind of room it is in. The lines about who is
 * here and who is talking are built separately from lists of people. They return plain text or
 * null and keep no state.
 */
import { clockOfSeconds } from './items';

/** What a watch room says, in a room for two and in a circle. */
export type WatchWords = {
  /** With whom one watches when not alone. */
  withWho: string;
  playWith: string;
  /**
   * `alone` is about the playback, not the room: true means that it runs on this phone only.
   */
  modeLine(alone: boolean): string;
  /**
   * Names what a press will do, so a playing video gives the words for pausing.
   */
  playFor(playing: boolean): string;
  /**
   * `at` is in seconds and is shown as a clock, 65 as 1:05.
   */
  resumed(title: string, at: number): string;
  startedFor(name: string, title: string): string;
  /** Whether a phone was told. */
  waited(sent: boolean): string;
  aloneNow: string;
  awayTitle: string;
  awayBody: string;
  pageSynced: string;
  forAll: string;
  forAllLabel(title: string): string;
  nothingAlone: string;
  talk: string;
  shareHint: string;
  cantStart: string;
};

/**
 * The partner's name goes into the sentences as it is, so an empty one would leave a gap in them.
 */
const ofTwo = (partner: string): WatchWords => ({
  withWho: partner,
  playWith: `Play with ${partner}`,
  modeLine: (alone) =>
    alone ? `Plays on your phone only. ${partner} can find it in History.` : 'Plays for both of you, in sync.',
  playFor: (playing) => (playing ? 'Pause for both' : 'Play for both'),
  resumed: (title, at) => `You both stopped ${title} at ${clockOfSeconds(at)}.`,
  startedFor: (name, title) => `${name} started ${title} for you both.`,
  // Both answers say that the video is ready; they differ in whether the partner has been told or
  // must open Watch to find out.
  waited: (sent) =>
    sent
      ? `We let ${partner} know. It's ready for you both when they come.`
      : `${partner} wasn't sent a notification just now. It's ready for you both when they open Watch.`,
  aloneNow: `Watching on your own. ${partner} can catch up later from History.`,
  awayTitle: `${partner} isn't here right now.`,
  awayBody: `We let ${partner} know you're watching. Wait for them, or watch it now and they can catch up later from History.`,
  pageSynced: 'Playing from the page. Play, pause and skip happen for both of you.',
  forAll: 'Play for both of us',
  forAllLabel: (title) => `Play ${title} for both of you`,
  nothingAlone: 'Nothing watched on your own yet, by either of you.',
  talk: `Talk to ${partner}`,
  shareHint: `A link that won't play here? Share your screen and ${partner} sees whatever you open.`,
  cantStart: 'Watching together only works in a couples room.',
});

/**
 * The circle's name appears just where people are notified; elsewhere the words are "everyone" or
 * "everyone here". An entry added to `WatchWords` needs its wording here and in `ofTwo`, or
 * neither compiles.
 */
const ofCircle = (circle: string): WatchWords => ({
  withWho: 'everyone',
  playWith: 'Play for everyone',
  modeLine: (alone) =>
    alone ? 'Plays on your phone only. Everyone here can find it in History.' : 'Plays for everyone here, in sync.',
  playFor: (playing) => (playing ? 'Pause for everyone' : 'Play for everyone'),
  resumed: (title, at) => `${title} stopped at ${clockOfSeconds(at)}.`,
  startedFor: (name, title) => `${name} started ${title} for everyone.`,
  waited: (sent) =>
    sent
      ? `We let everyone in ${circle} know. It's ready when they come.`
      : "Nobody was sent a notification just now. It's ready when they open Watch.",
  aloneNow: 'Watching on your own. Everyone here can catch up later from History.',
  awayTitle: 'Nobody else is here right now.',
  awayBody: `We let everyone in ${circle} know you're watching. Wait for them, or watch it now and they can catch up later from History.`,
  pageSynced: 'Playing from the page. Play, pause and skip happen for everyone.',
  forAll: 'Play for everyone',
  forAllLabel: (title) => `Play ${title} for everyone`,
  nothingAlone: 'Nothing watched on your own yet, by anyone here.',
  talk: 'Talk to everyone',
  shareHint: "A link that won't play here? Share your screen and the person you choose sees whatever you open.",
  cantStart: "Watch couldn't start here. Try again.",
});

/** The name is the circle's, or null in a room for two. */
export const watchWords = (circle: string | null, partner: string): WatchWords =>
  circle === null ? ofTwo(partner) : ofCircle(circle);

/**
 * `alone` holds the film that someone watches on their own, with the position in seconds, and is
 * null for those who don't.
 */
type Person = { name: string; alone: { title: string; at: number } | null };

/** Who else of a circle is here. */
export function circleHereLine(people: readonly Person[]): string {
  // Needed because an empty list would otherwise join no parts and give an empty string.
  if (people.length === 0) return 'Nobody else is here right now';
  // Splits the people into two groups, each in its given order. The first two names of this group
  // are taken out, so `others` starts at the third person.
  const [first, second, ...others] = people.filter(({ alone }) => !alone).map(({ name }) => name);
  // Drops those without a film and lifts `title` and `at` up beside the name.
  const alone = people.flatMap(({ name, alone: film }) => (film ? [{ name, ...film }] : []));
  const parts: string[] = [];
  // Two people are both named. From three on, the second is counted with the rest, hence the 1
  // added: for A, B and C `others` holds one, which reads "A and 2 others are here too".
  if (first !== undefined) {
    if (second === undefined) parts.push(`${first} is here too`);
    else parts.push(`${first} and ${others.length > 0 ? `${others.length + 1} others` : second} are here too`);
  }
  const [one, two] = alone;
  // The first one on their own is the only one whose film and position are told, which keeps the
  // line short.
  if (one) parts.push(`${one.name} is watching ${one.title} on their own, at ${clockOfSeconds(one.at)}`);
  // One further person is named, more are counted without the first. With three on their own that
  // gives "2 more are watching on their own".
  if (two) {
    parts.push(
      alone.length === 2
        ? `${two.name || 'Someone'} is watching on their own`
        : `${alone.length - 1} more are watching on their own`,
    );
  }
  // The separator goes between the parts, so the line ends without a full stop.
  return parts.join('. ');
}

/** Invites into the voice of those who talk already. */
export function inVoiceLabel(names: readonly string[]): string | null {
  // Null means that there is nobody to join. From two on the number covers all the names, with
  // none set apart: Ada and Ben give "2 in voice, join".
  if (names.length === 0) return null;
  return names.length === 1 ? `${names[0]} is in voice, join` : `${names.length} in voice, join`;
}
