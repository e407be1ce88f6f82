/*
 * Checks what an unread row and a chat's preferences fall back to when the backend's answer is odd
 * or absent.
 */
import { expect, it } from 'vitest';
import { toChatPrefs } from './chatPrefs';
import { toUnreadRow } from './unread';

it('trusts an unread summary only where it is sure', () => {
  // The text 'true' isn't the boolean true, and 'chat' isn't one of the badges.
  expect(toUnreadRow({ room_id: 'r', unread: null, last_mine: 'true', last_body: '', badge: 'chat' })).toEqual({
    roomId: 'r',
    unread: 0,
    lastId: null,
    lastAt: null,
    lastKind: null,
    lastBody: '',
    lastMine: false,
    lastExpiresAt: null,
    readUptoAt: null,
    kind: null,
    badge: null,
  });
});

it('has the defaults for a chat without choices', () => {
  expect(toChatPrefs(null)).toEqual({ muted: false, clearedBefore: null, available: true });
});
