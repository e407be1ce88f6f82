/*
 * Checks the way from a chat to the full-screen viewer: messages become pages, a message's id
 * becomes the page to start at, and the hand-over waits in a store that belongs to the signed-in
 * user. The second test depends on its order of calls, as that store lives outside the tests.
 */
import { expect, it } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { toMessage } from '@/backend/models/message';
import type { RoomPerson } from '@/rooms/room';
import { handToViewer, startIndex, takeFromThread, viewerItems } from './viewerHandoff';

const person = (memberId: string, name: string, isSelf = false): RoomPerson => ({
  memberId,
  userId: memberId,
  name,
  tone: 'sage',
  role: '',
  isSelf,
});
const people = [person('ada', 'Ada', true), person('noor', 'Noor')];
const message = (id: string, kind: string, sender: string, more = {}) =>
  toMessage({ id, kind, sender_member_id: sender, media_path: `${id}.x`, ...more });

it('makes a page of each photo and video that is still there', () => {
  const items = viewerItems(
    [
      message('1', 'photo', 'ada'),
      message('2', 'photo', 'noor', { deleted_at: '2026-03-07T09:00:00Z' }),
      message('3', 'video', 'noor', { media_thumb_path: '3.jpg' }),
      message('4', 'voice', 'noor'),
      message('5', 'photo', 'noor', { media_path: null }),
      message('6', 'photo', 'somebody who has left'),
    ],
    people,
  );
  // A sender missing from `people` still gets a page, under a general name.
  expect(items.map(({ id, who, path, thumbPath }) => [id, who, path, thumbPath])).toEqual([
    ['1', 'You', '1.x', null],
    ['3', 'Noor', '3.x', '3.jpg'],
    ['6', 'Someone', '6.x', null],
  ]);
  // Message 4 is a voice note and has no page, so the -1 of the search is raised to 0, the first
  // page.
  expect(['3', '6', '4'].map((id) => startIndex(items, id))).toEqual([1, 2, 0]);
});

it('opens the last hand-over again and again, but for nobody else', () => {
  setOwner('ada');
  expect(takeFromThread()).toBeNull();
  handToViewer('a', [], 0);
  handToViewer('b', [], 2);
  // Taking doesn't empty the store, and the second hand-over has replaced the first.
  expect([takeFromThread(), takeFromThread()]).toMatchObject([{ roomId: 'b' }, { roomId: 'b', start: 2 }]);
  setOwner('noor');
  expect(takeFromThread()).toBeNull();
});
