/*
 * Checks how a file's given type and its name together settle its stored type, the type it is
 * opened as, its icon and the way it is sent.
 */
import { expect, it } from 'vitest';
import { fileIcon, normaliseMime, receivedType, routeDocument } from './fileTypes';

// Parameters and capitals are dropped, and a generic type gives way to the extension. An extension
// named like an inherited property must find nothing.
it.each<[string | null, string, string]>([
  ['IMAGE/JPEG; charset=binary', 'a.png', 'image/jpeg'],
  ['application/octet-stream', 'a.csv', 'text/csv'],
  ['text /plain', 'a.MD', 'text/markdown'],
  [`text/${'x'.repeat(200)}`, 'a', 'application/octet-stream'],
  [null, 'a.constructor', 'application/octet-stream'],
])('takes %j of %s for %s', (given, name, type) => {
  expect(normaliseMime(given, name)).toBe(type);
});

// A name ending in .pdf overrides HTML, even with an invisible mark behind it, but .ics does not
// rescue XHTML.
it.each<[string, string, string]>([
  ['text/html', 'Urlaub.pdf', 'application/pdf'],
  ['text/html', 'Urlaub.pdf\u202C', 'application/pdf'],
  ['text/calendar', 'dinner.ics', 'text/calendar'],
  ['Application/XHTML+XML;', 'dinner.ics', 'application/octet-stream'],
  ['application/vnd.android.package-archive', 'plan', 'application/octet-stream'],
])('opens what was sent as %s and is called %s as %s', (given, name, type) => {
  expect(receivedType(given, name)).toBe(type);
});

// A known type beats the extension, as with a.ai drawn as a PDF.
it.each<[string | null, string, string, string]>([
  [null, 'deck.key', 'slides', 'KEY'],
  [null, 'letter.pages', 'doc', 'DOC'],
  ['text/csv', 'a', 'sheet', 'XLS'],
  ['application/epub+zip', 'a.epub', 'archive', 'EPUB'],
  ['application/pdf', 'a.ai', 'pdf', 'PDF'],
  ['application/x-unheard-of', 'a.toString', 'file', 'FILE'],
])('draws %s of %s as %s with the tag %s', (type, name, kind, tag) => {
  expect(fileIcon(type, name)).toEqual({ kind, tag });
});

// A GIF goes as a file, unlike other pictures here.
it('sends picked pictures and videos as such', () => {
  const types = ['image/heic', 'image/gif', 'video/webm', 'application/pdf'];
  expect(types.map(routeDocument)).toEqual(['photo', 'file', 'video', 'file']);
});
