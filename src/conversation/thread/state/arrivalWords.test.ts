import { expect, it } from 'vitest';
import type { Message } from '@/backend/models/message';
import { arrivalWords, newsSince, spokenOf } from './arrivalWords';

const at = (minute: number, more: Partial<Message> = {}) =>
  ({ id: `${minute}`, createdAt: `2027-01-02T10:0${minute}:00Z`, deletedAt: null, ...more }) as Message;

it('takes for news what others wrote since, not history, and nothing that is gone', () => {
  const messages = [at(1), at(3), at(4, { senderMemberId: 'me' }), at(5, { deletedAt: 'now' }), at(6)];
  const news = newsSince('2027-01-02T10:03:00Z', messages, ({ senderMemberId }) => senderMemberId === 'me');
  expect(news.map(({ id }) => id)).toEqual(['6']);
});

it('says one message in its words, and several as a number', () => {
  const noor = { who: 'Noor', text: 'At eight' };
  expect([[], [noor], [noor, noor, noor]].map(arrivalWords)).toEqual([null, 'Noor: At eight', '3 new messages']);
});

it('reads out what the app has noted in its own words', () => {
  const noted = at(1, { kind: 'system', body: 'Dinner at Luca · tomorrow' });
  expect(arrivalWords([spokenOf(noted, [])])).toBe('Dinner at Luca · tomorrow');
});
