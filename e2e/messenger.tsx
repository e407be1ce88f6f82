import type { Session } from '@supabase/supabase-js';
import { useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { supabase } from '@/backend/client/supabase';
import { clearChat, markChatPrefsChanged } from '@/backend/data/chatPrefs';
import { sendMessage } from '@/backend/data/messages';
import { currentOwner, setOwner } from '@/backend/data/owner';
import type { PushTap } from '@/backend/models/push';
import { useArrivalHaptics } from '@/backend/push/arrivals';
import { usePushTaps } from '@/backend/push/pushTaps';
import { registerThisPhone } from '@/backend/push/registration';
import { files } from '@/platform/files/files';
import { notifications } from '@/platform/background/notifications';
import type { Room } from '@/rooms/room';
import { useStars } from '@/rooms/stars/useStars';
import { sendLeft } from '@/rooms/thread/sendLeft';
import type { ThreadState } from '@/rooms/thread/threadState';
import { useThread } from '@/rooms/thread/useThread';
import { useTyping } from '@/rooms/typing/useTyping';
import { createUnread } from '@/rooms/unread/unreadStore';
import { createStore } from '@/store';
import { film } from './film';

type Place = Pick<Room, 'id' | 'memberId'>;

const render = (what: React.ReactNode) =>
  createRoot(document.body.appendChild(document.createElement('div'))).render(what);

/** The app as far as messages and their notifications go, without any screens. */
const messenger = {
  sendMessage,
  film,
  async clearChat(roomId: string) {
    await clearChat(roomId);
    markChatPrefsChanged(roomId);
  },
  /** A file as a picker would hand it over. */
  async pick(name: string): Promise<string> {
    await files.write(files.cache + name, new Uint8Array(50_000).fill(7));
    return files.cache + name;
  },
  /** What the tapped notifications asked to open. */
  taps: [] as PushTap[],
  /** The open chat, who types there, and what the user has starred in it. */
  chat: null as ThreadState | null,
  typing: null as ReturnType<typeof useTyping> | null,
  stars: null as ReturnType<typeof useStars> | null,
  unread: createUnread(),
  /** The bodies of the notifications that stand on the phone. */
  shown: async () => (await notifications.shown()).map(({ body }) => body),
  /** Signs in, and answers whether pushes arrive here from now on. */
  async start(session: Session | null): Promise<boolean> {
    if (!session) return false;
    await supabase.auth.setSession(session);
    render(<Notifications me={session.user.id} />);
    return (await registerThisPhone(session.user.id)) !== null;
  },
  /** Goes on as somebody who has signed in here before. */
  resume(userId: string) {
    setOwner(userId);
    messenger.unread.start(userId);
  },
  openChat: (place: Place) => render(<Chat {...place} />),
  /** Sends what was left unsent while no chat is open. */
  sync: (place: Place) => void sendLeft(createStore([place as Room])),
};

const open = (tap: PushTap) => void messenger.taps.push(tap);

function Notifications({ me }: { me: string }) {
  useArrivalHaptics(me, false);
  usePushTaps(open);
  return null;
}

function Chat({ id, memberId }: Place) {
  const chat = useThread(id, memberId);
  const typing = useTyping({ roomId: id, me: currentOwner(), enabled: true, isDark: () => false });
  const stars = useStars(id);
  useEffect(() => void Object.assign(messenger, { chat, typing, stars }));
  return null;
}

export type Messenger = typeof messenger;
Object.assign(globalThis, { messenger });
