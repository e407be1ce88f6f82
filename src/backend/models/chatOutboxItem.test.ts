/*
 * Checks how unsent messages and drafts come back from storage for one user, along with the rules
 * around them: who owns an item, when a leftover mark calls for a wipe, where an upload is stored
 * and which errors mean the file is already there. The item helper supplies a valid text message,
 * so each case spells out only what differs.
 */
import { expect, it } from 'vitest';
import { kindOf, readOutbox, settleOutbox, type ChatOutboxItem } from './chatOutboxItem';
import { needsWipe, ownedBy, packDraft, tagOwner, unpackDraft } from './owner';
import { isAlreadyUploaded, mediaPathFor } from './mediaPath';

const item = (localId: string, fields: Partial<ChatOutboxItem> = {}): ChatOutboxItem => ({
  localId,
  body: 'hello',
  at: '2026-01-05T09:00:00.000Z',
  state: 'sending',
  ...fields,
});

it('reads back what the owner left unsent, ready for a fresh round', () => {
  const part = {
    jobId: 'chat-b',
    bucket: 'media' as const,
    path: 'r/me/b.jpg',
    fileUri: 'file:///b.jpg',
    contentType: 'image/jpeg',
  };
  // The first item carries what must not return: JSON turns Infinity into null, and neither nextAt
  // nor progress is read back. The photo without a uri has no file to send and is dropped.
  const stored = JSON.stringify([
    ...tagOwner([item('a', { tries: 3, nextAt: Infinity, progress: 0.5, replyTo: 'm', discarded: true })], 'me'),
    item('b', {
      kind: 'photo',
      body: '',
      uri: 'file:///b.jpg',
      owner: 'me',
      parts: [{ ...part, phase: 'uploaded', signings: 0 }],
    }),
    item('no file', { kind: 'photo', body: '', owner: 'me' }),
    item('theirs', { owner: 'ada' }),
    item('untagged'),
  ]);
  // Tries fall from 3 to 0 and sending becomes failed, while discarded and the uploaded part are
  // kept. toEqual passes over fields that are set to undefined.
  expect(readOutbox(stored, 'me')).toEqual([
    item('a', { kind: 'text', state: 'failed', tries: 0, replyTo: 'm', discarded: true, owner: 'me' }),
    item('b', {
      kind: 'photo',
      body: '',
      uri: 'file:///b.jpg',
      state: 'failed',
      tries: 0,
      owner: 'me',
      parts: [{ ...part, phase: 'uploaded', signings: 0 }],
    }),
  ]);
  // Adopting adds the untagged item but not ada's; with nobody signed in it yields nothing.
  expect(readOutbox(stored, 'me', true).map(({ localId }) => localId)).toEqual(['a', 'b', 'untagged']);
  expect(readOutbox(stored, null, true)).toEqual([]);
});

// Broken JSON is caught, an object is no list, and the entries of the last array each lack a text
// localId or a body.
it.each([[null], [''], ['{'], ['{"localId":"a"}'], ['[null,7,"a",[],{"localId":1,"body":"a"},{"localId":"a"}]']])(
  'reads nothing from %s',
  (stored) => {
    expect(readOutbox(stored, 'me', true)).toEqual([]);
  },
);

it('makes good the fields of a stored item that are wrong', () => {
  const wrong = { localId: 'a', body: 'hello', at: 5, tries: 'x', peaks: [1, 'x'], parts: [{}], size: null, name: {} };
  expect(readOutbox(JSON.stringify([wrong]), 'me', true)).toEqual([
    item('a', { kind: 'text', at: '', state: 'failed', tries: 0, peaks: [1] }),
  ]);
});

it('settles what was sent, and is the same list when nothing was', () => {
  const items = [item('a'), item('b')];
  expect(settleOutbox(items, new Set(['a']))).toEqual([items[1]]);
  // toBe asks for the very same array, so a caller can tell by reference that nothing changed.
  expect(settleOutbox(items, new Set(['c']))).toBe(items);
  expect(kindOf(item('a'))).toBe('text');
});

it.each([
  ['ada', 'noor', true],
  ['ada', null, true],
  ['ada', 'ada', false],
  [null, 'ada', false],
  [null, null, false],
])('with a mark of %s and %s signed in, wipes: %s', (mark, userId, wipes) => {
  expect(needsWipe(mark, userId)).toBe(wipes);
});

it('never tags anew what has an owner', () => {
  expect(tagOwner([{ owner: 'ada' }, {}], 'me')).toEqual([{ owner: 'ada' }, { owner: 'me' }]);
  expect(ownedBy([{ owner: 'ada' }, {}, { owner: '' }], 'me', true)).toEqual([{}, { owner: '' }]);
});

// Plain text counts only when the legacy flag is set, and "5" must stay text although it parses as
// JSON.
it.each([
  ['my draft', packDraft('me', 'hi'), false, 'hi'],
  ["somebody else's", packDraft('ada', 'hi'), true, ''],
  ['plain text from before', 'hi', true, 'hi'],
  ['plain text that is JSON', '5', true, '5'],
  ['plain text when it may not count', 'hi', false, ''],
  ['a draft without words', '{"o":"me"}', true, ''],
])('unpacks %s', (_, stored, legacy, text) => {
  expect(unpackDraft(stored, 'me', legacy)).toBe(text);
  expect(unpackDraft(stored, null, legacy)).toBe('');
});

it.each([
  ['JPG', 'r/me/1.jpg'],
  ['', 'r/me/1.bin'],
  ['../', 'r/me/1.bin'],
])('stores a file with the extension "%s" under %s', (extension, path) => {
  expect(mediaPathFor('r', 'me', '1', extension)).toBe(path);
});

// In the fifth case statusCode 400 outweighs the status of 409.
it.each([
  [{ statusCode: '409' }, true],
  [{ status: 409 }, true],
  [{ message: 'The resource Already Exists' }, true],
  [{ error: 'Duplicate' }, true],
  [{ statusCode: '400', status: 409, message: 'too large' }, false],
  [undefined, false],
])('takes %j for a file that is there already: %s', (error, already) => {
  expect(isAlreadyUploaded(error)).toBe(already);
});
