/*
 * Checks how a subtitle choice survives a new list, how tracks are named and offered, and what
 * passes between the app and a page. The shared `list` has one readable track and one that can't
 * be read, and the cases change copies of it, so none affects another.
 */
import { expect, it } from 'vitest';
import { keepPick, pageSubsCommand, readPageSubs, subOptions, subsLine, trackName } from './subtitleChoice';

const track = (k: string, more = {}) => ({ k, label: '', lang: '', bad: false, ...more });
const list = { tracks: [track('t0', { label: 'English' }), track('t2', { bad: true })], cur: null, dom: false };

it('keeps a choice for as long as it can be read', () => {
  // `t2` is there but can't be read and `t5` isn't there at all; both fall back to `same`. The
  // cast is for the type checker alone.
  expect(['t0', 't2', 't5', 'off'].map((pick) => keepPick(pick as 't0', list))).toEqual(['t0', 'same', 'same', 'off']);
  expect(keepPick('t2', null)).toBe('t2');
});

// The language is added unless the label already has it as a word, in either case. Without label
// or language the number in the key counts from one, so `t3` is Track 4.
it.each([
  [{ label: 'English', lang: 'en' }, 'English (en)'],
  [{ label: 'Full (EN)', lang: 'en' }, 'Full (EN)'],
  [{ lang: 'de' }, 'de'],
  [{}, 'Track 4'],
])('names the track %j "%s"', (more, name) => {
  expect(trackName(track('t3', more))).toBe(name);
});

it('offers what there is, and explains what isn’t plain', () => {
  expect(subOptions(null, 'Ada').map(({ label }) => label)).toEqual(['Off', "As on Ada's screen"]);
  // Index 3 is the second track, because Off and the sender's own choice come first.
  expect(subOptions(list, 'Ada')[3]).toEqual({ key: 't2', label: "Track 3, can't be read", disabled: true });
  const bad = { ...list, tracks: [track('t2', { bad: true })] };
  expect(subsLine(null, 'same', 'Ada')).toMatch(/^No subtitles have come/);
  expect(subsLine(bad, 'off', 'Ada')).toMatch(/can't read: the site/);
  expect(subsLine({ ...bad, tracks: [] }, 'off', 'Ada')).toMatch(/offers no subtitles/);
  expect(subsLine(list, 'same', 'Ada')).toMatch(/^Ada has no subtitles on/);
  expect([subsLine(list, 't0', 'Ada'), subsLine({ ...list, cur: 't0' }, 'same', 'Ada')]).toEqual([null, null]);
});

it('reads what a page posts, and tells it only a sound choice', () => {
  const said = { qv: 3, sid: 'relay1', fid: 'f1' };
  const read = (more: object) => readPageSubs(JSON.stringify({ ...said, ...more }));
  // The page uses short keys, which the reader turns into `label`, `lang` and `bad`.
  const tracks = [{ k: 't0', l: 'English', g: 'en', b: 1 }];
  expect(read({ op: 'subs', tracks, cur: 't0', dom: true })).toEqual({
    op: 'subs',
    sid: 'relay1',
    fid: 'f1',
    tracks: [track('t0', { label: 'English', lang: 'en', bad: true })],
    cur: 't0',
    dom: true,
  });
  // `ada` isn't accepted as a viewer's id, so it is left out while the cue itself still gets
  // through, without its tags.
  expect(read({ op: 'cue', text: '<i>Hi</i>', vid: 'ada' })).toEqual({
    op: 'cue',
    sid: 'relay1',
    fid: 'f1',
    text: 'Hi',
  });
  // Tracks that are no list, a cue without text, and a message over the length limit each give
  // null.
  expect([read({ op: 'subs', tracks: 5 }), read({ op: 'cue' }), read({ op: 'cue', text: 'x'.repeat(3_000) })]).toEqual([
    null,
    null,
    null,
  ]);
  // The closing brace right after `same` shows that a missing `vid` isn't written out.
  expect(pageSubsCommand({ sid: 'relay1', pick: 'same' })).toContain('{"sid":"relay1","pick":"same"}');
  expect(pageSubsCommand({ sid: 'relay1', pick: 't12' })).toBe('true;');
});
