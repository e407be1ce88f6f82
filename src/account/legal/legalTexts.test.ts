/*
 * Guards the wording of the privacy policy and the terms of use against accidental change. One
 * table for each document pairs section ids with paragraph counts, and the first test compares
 * those tables with the real sections. The other tests check the shared statement on messages, the
 * shape of the review line and the characters in the finished text. Nothing is rendered. The texts
 * are read as the imported modules built them, with their settings already filled in.
 */
import { expect, it } from 'vitest';
import type { LegalSection } from './legalSection';
import { REVIEWED } from './legalSettings';
import { MESSAGES_STORED } from './messagesStored';
import { INTRO, SECTIONS } from './privacyPolicy';
import { TERMS_INTRO, TERMS_SECTIONS } from './termsOfUse';

/** The sections of both documents in their order, with the number of paragraphs that cover what each must tell. */
const privacy = {
  coordinate: 6,
  collect: 20,
  never: 6,
  calls: 8,
  messages: 4,
  secret: 6,
  where: 13,
  keep: 14,
  rights: 10,
  ugc: 2,
  owner: 1,
  age: 1,
  changes: 1,
};
/**
 * Keys are section ids, not titles, and the order they are written in is the order the test
 * expects. Adding, splitting or moving a paragraph from one section to another means changing the
 * numbers here as well.
 */
const terms = { what: 2, who: 3, not: 7, yours: 2, leaving: 2, paying: 1, limits: 2, changes: 1, credits: 4, law: 1 };

// Each row runs as its own test, and its first entry fills the %s in the test name, so a failure
// says which document it was.
it.each<[string, LegalSection[], Record<string, number>]>([
  ['privacy policy', SECTIONS, privacy],
  ['terms of use', TERMS_SECTIONS, terms],
])('keeps the sections of the %s complete and in order', (_, sections, expected) => {
  // Object.entries keeps the written order of these keys, so a table starting with coordinate: 6
  // gives ['coordinate', 6] as its first pair. Comparing lists of pairs rather than objects makes
  // a swapped, missing or repeated section fail, and not only a wrong count.
  expect(sections.map(({ id, body }) => [id, body.length])).toEqual(Object.entries(expected));
});

it('opens the section on messages with the statement that also stands alone', () => {
  // If no section has this id, the optional chain gives undefined, which fails against the string
  // too. The statement has to be the first paragraph, since only body[0] is read.
  expect(SECTIONS.find(({ id }) => id === 'messages')?.body[0]).toBe(MESSAGES_STORED);
});

it('names the day of the last review', () => {
  // Holds the shape only: one or two digits, a capitalised month written in letters, and a
  // four-digit year, with nothing before or after. A date written in numbers alone fails, but the
  // calendar isn't consulted.
  expect(REVIEWED).toMatch(/^last reviewed \d{1,2} [A-Z][a-z]+ \d{4}$/);
});

it('is plain text, with typographic marks and no gap where a setting belongs', () => {
  // The id "changes" occurs twice in this joined list, which does no harm because only titles and
  // bodies are read from it.
  const sections = [...SECTIONS, ...TERMS_SECTIONS];
  for (const text of [INTRO, TERMS_INTRO, ...sections.flatMap(({ title, body }) => [title, ...body])]) {
    // Straight quotes, markup characters and web addresses are refused, so texts need curly quotes
    // and apostrophes. A missing setting would be written into a template as the word "undefined",
    // and is caught here. The words are matched as bare letters, so "annulled" would fail as well,
    // because it contains "null". Two spaces in a row, or a space at either end, hint at a setting
    // that came out empty.
    expect(text).not.toMatch(/['"*_<>[\]{}`]|:\/\/|undefined|null| {2}|^\s|\s$/);
  }
});
