import { useEffect, useState } from 'react';
import { relay } from '@/backend/client/channels';
import { privateLine } from '@/backend/realtime/privateLine';
import { useStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { createTyping } from './typing';

type Place = {
  roomId: string | null | undefined;
  me: string | null | undefined;
  /** The room's chat is the screen in front. */
  enabled: boolean;
  isDark(): boolean;
};

/** Who is typing in the chat on screen. `typed` takes the composer's text after each change. */
export function useTyping({ roomId, me, enabled, isDark }: Place) {
  const [typing] = useState(() => createTyping({ relay, privateLine }));
  useEffect(
    () => (enabled && me && isRealRoom(roomId) ? typing.listen(roomId, me) : undefined),
    [typing, roomId, me, enabled],
  );
  return {
    typing: useStore(typing.typing),
    typed: (text: string) => typing.typed(text, isDark()),
    heardFrom: typing.heardFrom,
  };
}
