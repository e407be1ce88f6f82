/*
 * Checks how file names are cleaned for storage, cut for display and spoken, and how an extension
 * is reduced for use in a path.
 */
import { expect, it } from 'vitest';
import { displayFileName, extensionOfName, fileLabel, safeFileName, storageExtension } from './fileNames';

const long = (length: number, end: string) => 'n'.repeat(length - end.length) + end;

// Length counts whole characters, so 255 emoji fit although they take 510 UTF-16 units. Cutting
// 300 characters to 255 keeps 251 and the four of ".pdf".
it.each<[string | null, string]>([
  ['trips/report.PDF', 'report.PDF'],
  ['C:\\trips\\re\u0007port.pdf ', 'report.pdf'],
  ['Rechnung \u202Efdp.apk\u2069', 'Rechnung fdp.apk'],
  ['\u200Fחשבון.pdf', '\u200Fחשבון.pdf'],
  ['trips/', 'File'],
  ['..', 'File'],
  [null, 'File'],
  [long(300, '.PDF'), long(255, '.pdf')],
  [`a.${long(300, '')}`, `a.${long(253, '')}`], // an "extension" too long to keep
  ['😀'.repeat(255), '😀'.repeat(255)],
])('keeps %j as %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

it.each<[string, string, string]>([
  ['photo.JPEG', 'jpeg', 'jpeg'],
  ['.profile', '', 'bin'],
  ['ends.', '', 'bin'],
  ['folder.d/plain', '', 'bin'],
  ['a.b-c_d/e.ä1', 'ä1', '1'],
])('%s has the extension "%s", "%s" in a path', (name, extension, stored) => {
  expect(extensionOfName(name)).toBe(extension);
  expect(storageExtension(name)).toBe(stored);
});

it('shortens a name for the eye and leaves a short extension on', () => {
  expect(displayFileName(long(32, '.pdf'))).toBe(long(32, '.pdf'));
  // Of 32 places, the suffix takes 4 and the ellipsis 1, which leaves 27. ".numbers" has seven
  // letters, one over the limit, so it is cut like the rest.
  expect(displayFileName(long(40, '.PDF'))).toBe(`${long(27, '')}….pdf`);
  expect(displayFileName(long(40, '.numbers'))).toBe(`${long(31, '')}…`);
  // One character of the stem stays even when the result exceeds the limit.
  expect(displayFileName(long(40, '.pdf'), 3)).toBe('n….pdf');
  expect(displayFileName('a plan for us.pdf', 12)).toBe('a plan ….pdf');
});

it('speaks a size only when there is one', () => {
  expect(fileLabel('a.pdf', 1_536)).toBe('Document, a.pdf, 1.5 KB');
  expect(fileLabel('a.pdf', 0)).toBe('Document, a.pdf');
});
