import { useEffect, useState } from 'react';
import { onBackOnline } from '@/backend/client/online';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { useStore } from '@/store';
import { createInviteCode, type InviteCode } from './inviteCode';
import { readInviteCode } from './inviteCodeData';

const calls = { read: readInviteCode, isInFront, onFrontChange, onBackOnline };

/** A room's invite code, kept fresh while a screen shows it. Only those who run the room may see it. */
export function useInviteCode(roomId: string | null, enabled: boolean): InviteCode & { reload(): Promise<void> } {
  const shown = enabled ? roomId : null;
  const [invite, setInvite] = useState(() => createInviteCode(shown, calls));
  if (invite.roomId !== shown) setInvite(createInviteCode(shown, calls));
  useEffect(() => invite.start(), [invite]);
  return { ...useStore(invite.state), reload: invite.reload };
}
