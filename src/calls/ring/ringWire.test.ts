import { expect, it } from 'vitest';
import { asRingWire, idsIn, peopleIn } from './ringWire';

const from = { ringId: 'ring', userId: 'ada' };
const ring = { kind: 'ring', ...from, name: 'Ada', callKey: 'key', to: [], callKind: 'audio', mode: 'direct' };

it.each<[string, unknown, unknown]>([
  ['a ring as it was sent', { ...ring, people: 'odd', more: 1 }, { ...ring, people: 'odd', more: 1 }],
  ['a ring without an empty upgrade', { ...ring, upgrade: '' }, ring],
  ['a ring with its upgrade', { ...ring, upgrade: 'dm:a:b' }, { ...ring, upgrade: 'dm:a:b' }],
  ['no ring to nobody known', { ...ring, to: undefined }, null],
  ['no ring for smoke signals', { ...ring, callKind: 'smoke' }, null],
  ['no ring without a name', { ...ring, name: '' }, null],
  ['a cancel without its reason', { kind: 'cancel', ...from, why: 'hung-up', to: [] }, { kind: 'cancel', ...from }],
  ['who has answered', { kind: 'answered', ...from, by: 'noor' }, { kind: 'answered', ...from, by: 'noor' }],
  ['no answer by nobody', { kind: 'answered', ...from }, null],
  [
    'a decline without words of its own',
    { kind: 'decline', ...from, words: "Can't talk now", busy: 'true' },
    { kind: 'decline', ...from, words: null },
  ],
  [
    'a busy decline',
    { kind: 'decline', ...from, words: "Can't talk", busy: true },
    { kind: 'decline', ...from, words: "Can't talk", busy: true },
  ],
  ['an id of 200 letters', { kind: 'accept', ...from, ringId: 'x'.repeat(200) }, expect.anything()],
  ['no id of 201 letters', { kind: 'accept', ...from, ringId: 'x'.repeat(201) }, null],
  ['nothing else', { kind: 'knock', ...from }, null],
  ['no text', 'ring', null],
  ['nothing', null, null],
])('reads %s', (_, sent, read) => {
  expect(asRingWire(sent)).toEqual(read);
});

it('passes over what is no person', () => {
  const noor = { userId: 'noor', name: 'Noor' };
  expect(peopleIn([noor, null, 'sam', { userId: 7, name: 'Sam' }, { ...noor, admin: true }])).toEqual([noor, noor]);
  expect(peopleIn('everybody')).toEqual([]);
  expect(idsIn(['noor', 7, '', noor])).toEqual(['noor']);
});
