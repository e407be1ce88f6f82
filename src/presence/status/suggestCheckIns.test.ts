/*
 * Checks which cues are heard in a message, and which check-ins follow from cues, time and
 * silence. Clock times written as text become dates around a single day, and each suggestion
 * becomes one line of kind and reason, so a case fits in a row of a table. The order of the lines
 * is part of what is tested, since the best suggestion comes first.
 */
import { describe, expect, it } from 'vitest';
import { CHECK_IN_ORDER, type FlareKind } from '@/backend/models/checkIns';
import { cuesIn } from './checkInCues';
import { lastCheckIns, suggestCheckIns } from './suggestCheckIns';

/** On the first of May; hours from 24 on are in the night after it. */
const at = (clock: string): Date => {
  // Parts left out count as 0. An hour past 23 rolls over: "26:00" becomes 02:00 on the second of
  // May.
  const [hour = 0, minute = 0, second = 0] = clock.split(':').map(Number);
  return new Date(2026, 4, 1, hour, minute, second);
};
const heard = (clock: string, body: string | null, fromSelf = false) => ({
  body,
  createdAt: at(clock).toISOString(),
  fromSelf,
});
type Heard = ReturnType<typeof heard>;
type Last = Partial<Record<FlareKind, string>>;

/**
 * Fills in a room that allows every kind, with neither quiet nor pause. What is in more comes last
 * and so replaces these defaults.
 */
function suggested(now: string, messages: Heard[], last: Last = {}, more = {}): string[] {
  const lastByKind = new Map(Object.entries(last).map(([kind, clock]) => [kind as FlareKind, at(clock).getTime()]));
  const found = suggestCheckIns({
    now: at(now),
    messages,
    lastByKind,
    kinds: CHECK_IN_ORDER,
    partnerName: 'Noor',
    quiet: false,
    dark: false,
    ...more,
  });
  return found.map(({ kind, reason }) => `${kind}: ${reason.replace('Suggested because ', '')}`);
}

// Case and the shape of the apostrophe make no difference. The last row holds cue words with
// letters, digits or an underscore joined to them, which must not count.
it.each([
  ["I'm home", ['back: ']],
  ['I’M HOME!', ['back: ']],
  ['heading home now', ['back: ', "coming: they're on the way"]],
  ['driving to the party', ["out: they're on the road"]],
  ['closing, then at the party', ['out: they were at a party', "coming: they're finishing work"]],
  ['I no fit talk, I dey work', ['busy: they were busy']],
  ['Partying, meetings, omwhat, my_party, party2', []],
])('hears in %j what it gives away', (text, expected) => {
  expect(cuesIn(text).map(({ cue, said }) => `${cue}: ${said}`)).toEqual(expected);
});

/**
 * Needs six hours without a check-in of any kind. With no earlier ones given it holds from 7:00
 * until 23:00, which is why it closes so many of the lists below.
 */
const RECENTLY = 'thinking_of_you: there has been no check-in for a while';
const GAP = "you haven't talked for a few hours";
const EVENING = "come_home: it's evening";

describe('suggests', () => {
  // Many rows sit on either side of a limit. A party at 20:30 is 1.5 hours past at 22:00, too soon
  // for the worry that starts at 2, and 2.5 hours past at 23:00. "Busy" at 10:00 counts from 11:00
  // on, but not at 10:59.
  it.each<[string, string, Heard[], string[]]>([
    ['whom to wait for', '19:00', [heard('18:40', 'omw')], ["come_home: Noor said they're on the way", RECENTLY]],
    ['nobody who is home already', '19:00', [heard('18:50', 'heading home now')], [EVENING, RECENTLY]],
    ['no worry too early', '22:00', [heard('20:30', 'at a party')], [RECENTLY]],
    ['a worry', '23:00', [heard('20:30', 'at a party')], ['home_safe: Noor said they were at a party']],
    ['no worry once they are back', '23:00', [heard('20:30', 'at a party'), heard('22:45', 'got home')], []],
    ['a worry at night', '26:00', [heard('22:00', 'Going out')], ['home_safe: Noor said they were going out']],
    ['no talk too early', '10:59', [heard('10:00', 'Busy')], [RECENTLY]],
    [
      'a talk once they may be free',
      '11:00',
      [heard('10:00', 'Busy')],
      ['free_to_talk: Noor said they were busy', RECENTLY],
    ],
    ['to begin', '10:00', [], ['thinking_of_you: nothing has been said yet']],
    ['to end a silence', '13:00', [heard('10:00', 'ok')], [`thinking_of_you: ${GAP}`, `free_to_talk: ${GAP}`]],
    ['nothing in reply to oneself', '12:00', [heard('10:00', 'Busy', true)], [RECENTLY]],
    ['nothing by a clock that runs ahead', '16:00', [heard('16:02', 'omw')], [RECENTLY]],
    [
      'all the same by one that runs a little ahead',
      '16:00',
      [heard('16:00:30', 'omw')],
      ["come_home: Noor said they're on the way", RECENTLY],
    ],
    ['nothing by what was said long ago', '22:30', [heard('10:00', 'omw'), heard('22:00', 'ok')], [RECENTLY]],
  ])('%s', (_, now, messages, expected) => {
    expect(suggested(now, messages)).toEqual(expected);
  });

  it('no kind again within three hours, whoever sent or answered it', () => {
    const omw = [heard('18:40', 'omw')];
    // From 16:01 it is 2 hours and 59 minutes, so the kind is held back; from 16:00 it is exactly
    // three hours, which is enough. Either is under six hours, so the line about no recent
    // check-in is missing from both.
    expect(suggested('19:00', omw, { come_home: '16:01' })).toEqual([]);
    expect(suggested('19:00', omw, { come_home: '16:00' })).toEqual(["come_home: Noor said they're on the way"]);
    const flare = {
      kind: 'come_home',
      createdAt: at('9:00').toISOString(),
      answeredAt: at('16:30').toISOString(),
    } as const;
    // The unanswered copy comes second and has only the earlier 9:00, which must not replace the
    // answer at 16:30. The entry for home_safe comes from what was just sent and stays, as no
    // flare is of that kind.
    const last = lastCheckIns([flare, { ...flare, answeredAt: null }], new Map([['home_safe', 5]]));
    expect([...last]).toEqual([
      ['home_safe', 5],
      ['come_home', at('16:30').getTime()],
    ]);
  });

  it('only what the room allows, and nothing while it should be quiet', () => {
    const omw = [heard('18:40', 'omw')];
    // Without come_home among the kinds, both its rules fall away, the one for "omw" and the one
    // for the evening.
    expect(suggested('19:00', omw, {}, { kinds: ['home_safe', 'thinking_of_you'] })).toEqual([RECENTLY]);
    expect(suggested('19:00', omw, {}, { quiet: true })).toEqual([]);
    expect(suggested('19:00', omw, {}, { dark: true })).toEqual([]);
  });
});
