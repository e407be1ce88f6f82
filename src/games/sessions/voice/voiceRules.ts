import { BLOCKED_LINES, REFUSED_LINES } from '@/calls/session/mediaRefused';
import { SELF } from '@/calls/session/media/speakers';

/** Why a voice has ended by itself. */
export type VoiceStop = 'call' | 'dark' | 'over' | 'gone' | 'mic' | 'micBlocked' | 'failed';

const STOP_LINES: Readonly<Record<VoiceStop, string>> = {
  call: 'Voice stopped for your call.',
  dark: 'Voice is off while your sharing is paused.',
  over: 'This game is over, and so is its voice.',
  gone: "This game's voice isn't open to you.",
  mic: REFUSED_LINES.microphone,
  micBlocked: BLOCKED_LINES.microphone,
  failed: "Voice didn't start. Try again.",
};

export const stopLine = (reason: VoiceStop | null): string | null => (reason ? STOP_LINES[reason] : null);

type Talk = {
  me: string;
  people: readonly string[];
  /** Whose microphone is open. */
  open: ReadonlySet<string>;
  /** Whom the detector hears, and for whom there was a level at all; the user is `SELF` there. */
  heard: readonly string[];
  measured: ReadonlySet<string>;
};

/** Who talks now. An open microphone that can't be measured counts. */
export const talkingNow = ({ me, people, open, heard, measured }: Talk): string[] =>
  people.filter((person) => {
    const source = person === me ? SELF : person;
    return open.has(person) && (!measured.has(source) || heard.includes(source));
  });

export const sameTalk = (a: readonly string[], b: readonly string[]): boolean =>
  a.length === b.length && a.every((id, at) => id === b[at]);

export const linksToDrop = (links: readonly string[], seated: readonly string[]): string[] =>
  links.filter((id) => !seated.includes(id));

/** On each link one side makes the offer, so that two never cross. */
export const offersFirst = (me: string, other: string): boolean => me > other;
