/*
 * Turns a stored call into the words, icon and flags that a screen shows for the user `me`.
 * `callView` works out the direction, the length and the caller's name, then takes the words from
 * a table for a call between two, or builds them for a group. The parts are joined with dots into
 * a long line and a short detail. Nothing is kept between calls, so the same log and names give
 * the same view.
 */
import type { CallLog } from '@/backend/models/callLog';
import { clockOf } from '@/backend/models/time';
import { counted } from '@/counted';
import { joinNames } from '@/joinNames';

/** What a screen shows for one call. */
export type CallView = {
  outgoing: boolean;
  /**
   * An outgoing call keeps its own icon even when nobody answered it.
   */
  icon: 'outgoing' | 'missed' | 'incoming';
  missed: boolean;
  /** The call in a sentence, in full, and in short. */
  sentence: string;
  status: string;
  /** The sentence and the status with what else there is to say. */
  line: string;
  /**
   * Leaves out the extra words that `line` has: a call missed while busy reads "Missed call ·
   * Voice call" here, without "you were on another call".
   */
  detail: string;
};

/** A person's name, or nothing when the screen doesn't know it. */
type NameOf = (userId: string) => string | null | undefined;
/**
 * In `CALL_WORDS` the texts may hold the marks `<other>` and `<caller>`, which `wordsForTwo` fills
 * in. `extra` goes into the line alone, and gives way to a length where there is one.
 */
type Words = { sentence: string; status: string; extra: string | null };

/** What is said of a call between two people, to the caller and to the other. A completed call adds its length. */
const CALL_WORDS = {
  completed: {
    outgoing: { sentence: 'You called <other>', status: 'You called', extra: null },
    incoming: { sentence: '<caller> called you', status: '<caller> called', extra: null },
  },
  cancelled: {
    outgoing: { sentence: 'You cancelled a call to <other>', status: 'You cancelled', extra: null },
    incoming: { sentence: '<caller> cancelled a call', status: '<caller> cancelled', extra: null },
  },
  busy: {
    outgoing: { sentence: 'You called <other>', status: 'Busy', extra: 'busy' },
    incoming: { sentence: 'You missed a call from <caller>', status: 'Missed call', extra: 'you were on another call' },
  },
  missed: {
    outgoing: { sentence: 'You called <other>', status: 'No answer', extra: 'no answer' },
    incoming: { sentence: 'You missed a call from <caller>', status: 'Missed call', extra: null },
  },
  declined: {
    outgoing: { sentence: '<other> declined your call', status: 'Declined', extra: null },
    incoming: { sentence: 'You declined a call from <caller>', status: 'You declined', extra: null },
  },
  failed: {
    outgoing: { sentence: 'You called <other>', status: "Didn't connect", extra: "didn't connect" },
    incoming: { sentence: '<caller> called you', status: "Didn't connect", extra: "didn't connect" },
  },
} satisfies Record<string, Record<'outgoing' | 'incoming', Words>>;

export function callView(log: CallLog, me: string | null, nameOf: NameOf): CallView {
  // Without the null check, a call whose caller is unknown would count as the user's own whenever
  // `me` is null as well.
  const outgoing = me !== null && log.caller === me;
  // A cancelled call also has the outcome `missed`, so it has to be excluded here.
  const missed = !outgoing && log.outcome === 'missed' && !log.cancelled;
  const name = callName(log.media, log.group);
  // A length of 0 still shows, as "under a minute"; null leaves it out.
  const length = log.outcome === 'completed' && log.seconds !== null ? callLength(log.seconds) : null;
  // `||` makes an empty name fall back to "Someone" too.
  const caller = (log.caller !== null && nameOf(log.caller)) || 'Someone';
  const { sentence, status, extra } = log.group
    ? groupWords(log, outgoing, caller)
    : wordsForTwo(log, outgoing, caller, me, nameOf);
  // A group's sentence already says what kind of call it was, so its line tells who joined instead
  // of repeating the name.
  const more = log.group ? [length ?? extra, joinedWords(log, me, nameOf)] : [name, length ?? extra];
  return {
    outgoing,
    icon: outgoing ? 'outgoing' : missed ? 'missed' : 'incoming',
    missed,
    sentence,
    status,
    line: dotted(sentence, ...more),
    detail: dotted(status, name, length),
  };
}

/** The call as somebody knows it who has blocked some of the people: in a circle's call they have met none of them. */
export const callWithout = (log: CallLog, blocked: ReadonlySet<string>): CallLog =>
  log.group ? { ...log, people: log.people.filter((person) => !blocked.has(person)) } : log;

/** A call as one line of a chat. */
export const callLine = (log: CallLog, me: string | null, nameOf: NameOf): string =>
  dotted(callView(log, me, nameOf).line, clockOf(log.startedAt));

export function callName(media: string, group: boolean): string {
  const name = media === 'video' ? 'video call' : 'voice call';
  // Replaces the first "v" alone, which is the initial of both names: "voice call" becomes "Voice
  // call".
  return group ? `Group ${name}` : name.replace('v', 'V');
}

export function callLength(seconds: number): string {
  // Rounds down, and treats a negative length as zero. With 7500 seconds this is 125, which the
  // last line splits into 2 h 5 min.
  const minutes = Math.floor(Math.max(0, seconds) / 60);
  if (minutes < 1) return 'under a minute';
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)} h ${minutes % 60} min`;
}

/**
 * Drops null and empty parts, so no separator is left dangling.
 */
const dotted = (...parts: (string | null)[]): string => parts.filter(Boolean).join(' · ');

function wordsForTwo(log: CallLog, outgoing: boolean, caller: string, me: string | null, nameOf: NameOf): Words {
  // The order matters: a cancelled call is told as such before busy or its outcome is looked at.
  const how = log.cancelled ? 'cancelled' : log.busy ? 'busy' : log.outcome;
  const words: Words = CALL_WORDS[how][outgoing ? 'outgoing' : 'incoming'];
  // The other one is looked up for outgoing calls alone, since no incoming text has the mark
  // `<other>`.
  const other = outgoing ? log.people.find((person) => person !== me) : undefined;
  const otherName = other === undefined ? null : nameOf(other);
  // `at` is where the mark stands in the text. In "<other> declined your call" it is 0, which
  // gives "They"; in "You called <other>" it is 11, which gives "them". The callback gets the
  // position third because the pattern has a single capture group; another group would shift it.
  const fill = (text: string) =>
    text.replace(/<(other|caller)>/g, (_, who, at) =>
      who === 'caller' ? caller : otherName || (at === 0 ? 'They' : 'them'),
    );
  return { sentence: fill(words.sentence), status: fill(words.status), extra: words.extra };
}

/**
 * Doesn't look at `busy`: a group call missed on another call reads like any other missed one.
 */
function groupWords(log: CallLog, outgoing: boolean, caller: string): Words {
  const name = callName(log.media, true).toLowerCase();
  const who = outgoing ? 'You' : caller;
  if (log.cancelled) return { sentence: `${who} cancelled a ${name}`, status: `${who} cancelled`, extra: null };
  const started = `${who} started a ${name}`;
  if (log.outcome === 'failed') return { sentence: started, status: "Didn't connect", extra: "didn't connect" };
  // A declined group call gets the same words as a completed one.
  if (log.outcome !== 'missed') return { sentence: started, status: `${who} called`, extra: null };
  return outgoing
    ? { sentence: started, status: 'No answer', extra: 'no answer' }
    : { sentence: `You missed a ${name} from ${caller}`, status: 'Missed call', extra: null };
}

/** Who else took part in a group call: "Ada, Noor and 2 others joined". */
function joinedWords(log: CallLog, me: string | null, nameOf: NameOf): string | null {
  // The caller is left out because the sentence names them. Unless the call was completed, nobody
  // is said to have joined.
  const joined = log.outcome === 'completed' ? log.people.filter((person) => person !== log.caller) : [];
  if (joined.length === 0) return null;
  const others = joined.filter((person) => person !== me);
  const entries = others.flatMap((person) => nameOf(person) || []);
  // `others` is shorter just when `me` was among those who joined.
  if (others.length < joined.length) entries.unshift('You');
  // Whoever has no name is counted in one last entry. With Ada, Noor, x and y joined, there are
  // two names and "2 others".
  const unnamed = joined.length - entries.length;
  if (unnamed > 0) entries.push(countWords(unnamed, entries.length > 0));
  // The rest is counted from `joined`, since an entry may itself stand for several people. For
  // Ada, Noor, Eli, x and y there are four entries, but 5 - 2 gives "3 others". More than three
  // entries mean at least four people, so the plural fits.
  if (entries.length > 3) return `${entries.slice(0, 2).join(', ')} and ${joined.length - 2} others joined`;
  return `${joinNames(entries)} joined`;
}

function countWords(count: number, besidesOthers: boolean): string {
  return besidesOthers ? counted(count, 'other') : counted(count, 'person', 'people');
}
