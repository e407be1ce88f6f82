import type { Href } from 'expo-router';
import { gameRoute } from '@/backend/models/gameCard';
import type { PushTap } from '@/backend/models/push';

export const threadOf = (roomId: string) => ({ pathname: '/thread/[id]', params: { id: roomId } }) as const;
export const watchOf = (roomId: string) => ({ pathname: '/watch/[id]', params: { id: roomId } }) as const;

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
