import { useEffect } from 'react';
import { reported } from '@/backend/client/report';
import { reopenedAt } from '@/backend/data/reopening';
import type { PushTap } from '@/backend/models/push';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';

/** The taps that were handled. The phone goes on telling of the last one for as long as the app runs. */
const handled = new Set<string>();

/** A newer notification can take the id of an older one. */
const nameOf = ({ id, at }: AppNotification) => `${id} ${at}`;

/** Hands over what each tapped notification asks to open, once, beginning with the one that opened the app. */
export function usePushTaps(onTap: (tap: PushTap) => void): void {
  useEffect(() => {
    let isGone = false;
    function handle(notification: AppNotification) {
      const tapped = nameOf(notification);
      if (isGone || handled.has(tapped)) return;
      handled.add(tapped);
      const tap = ringOf(notification.data);
      if (tap) onTap(tap);
    }
    async function handleLast() {
      const last = await notifications.lastTap();
      if (last && (await reopenedAt()) !== null) handled.add(nameOf(last));
      if (last) handle(last);
    }
    const stop = notifications.onTap(handle);
    handleLast().catch(reported('push.lastResponse'));
    return () => {
      isGone = true;
      stop();
    };
  }, [onTap]);
}

/** What a tapped notification asks to open, from the data of its push; null when there is nothing to open. */
export function ringOf(data: Readonly<Record<string, unknown>> | null | undefined): PushTap | null {
  const text = (name: string) => {
    const value = data?.[name];
    return typeof value === 'string' ? value : undefined;
  };
  const id = (name: string) => {
    const value = text(name);
    return value && /^[\da-f-]{36}$/i.test(value) ? value : undefined;
  };
  const isMissedCall = text('kind') === 'call-cancel' && text('channelId') !== undefined; // the others show nothing
  const kind = isMissedCall ? 'message' : text('kind');
  const roomId = text('roomId');
  if (!roomId) return null;

  const invitationId = id('invitationId');
  if (kind === 'invite') return invitationId ? { kind, roomId, invitationId } : null;
  const requestId = id('requestId');
  if (kind === 'join') return requestId ? { kind, roomId, requestId } : null;
  if (kind !== 'call' && kind !== 'message' && kind !== 'flare') return null;

  const callKey = text('callKey');
  const mode = text('media') ?? text('mode');
  const from = text('sender') ?? text('from');
  const source = {
    roomId,
    ...(callKey && { callKey }),
    ...((mode === 'video' || mode === 'audio') && { mode }),
    ...(from !== undefined && { from }),
  } as const;
  if (kind !== 'message') return { kind, ...source };

  const plan = id('plan');
  const person = id('person');
  const game = id('game');
  const scope = text('scope');
  return {
    kind,
    ...source,
    ...(plan && { plan }),
    ...(text('watch') === '1' && { watch: true }),
    ...(text('secret') === '1' && { secret: true }),
    ...(person && { person }),
    ...(game && (scope === 'couple' || scope === 'circle') && { game: { id: game, scope } }),
  };
}
