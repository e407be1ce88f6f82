import type { Href } from 'expo-router';
import { gameRoute } from '@/backend/models/gameCard';
import type { PushTap } from '@/backend/models/push';

export const threadOf = (roomId: string) => ({ pathname: '/thread/[id]', params: { id: roomId } }) as const;
export const watchOf = (roomId: string) => ({ pathname: '/watch/[id]', params: { id: roomId } }) as const;

/** A couple's chat and films have a place in the couple's own room, to which their other addresses only lead on. */
export function inOwnRoom(screen: Href, coupleId: string | undefined): Href {
  if (typeof screen === 'string' || !coupleId || Object(screen.params).id !== coupleId) return screen;
  if (screen.pathname === '/thread/[id]') return { pathname: '/couples', params: { place: 'chat' } };
  return screen.pathname === '/watch/[id]' ? { pathname: '/couples', params: { place: 'watch' } } : screen;
}

/** The screen that a tapped notification opens. The call provider answers those of calls itself. */
export function screenOf(tap: PushTap): Href | null {
  if (tap.kind === 'call') return null;
  if (tap.kind === 'join') return `/join-request/${tap.requestId}`;
  if (tap.kind === 'invite') return '/invitations';
  if (tap.kind !== 'message') return threadOf(tap.roomId);
  if (tap.watch) return watchOf(tap.roomId);
  if (tap.secret) return '/couples/secret';
  if (tap.game) return gameRoute(tap.game.scope, tap.game.id) as Href;
  if (tap.person) return { pathname: '/person/[id]', params: { id: tap.person, room: tap.roomId } };
  return threadOf(tap.roomId);
}
