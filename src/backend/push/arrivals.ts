import { useEffect, useRef } from 'react';
import { reported } from '@/backend/client/report';
import { noteArrival } from '@/backend/data/delivered';
import { notifications } from '@/platform/notifications';
import { MESSAGE_CHANNEL } from './channels';
import { HIDDEN, inFront } from './inFront';
import { isOpen, openRoom } from './openRooms';
import { chatPushTitle, isChatStyle, isDrawnStyle, isMessagePush, type RawPush, senderOf } from './pushData';
import { arrivalHaptic, haptic, loadSounds, soundsOn } from './sounds';

type Now = {
  /** The signed-in user. */
  me: string | null;
  /** A call is running or ringing. */
  busy: boolean;
};

/** Says how pushes show while the app is in front, and notes what they bring, until released. Then they stay hidden. */
function startArrivals(now: () => Now): () => void {
  void loadSounds();
  const decide = (data: RawPush) => inFront({ data, ...now(), openRoom: openRoom(), isOpen });

  const undecide = notifications.present(({ data }) => {
    const presentation = decide(data);
    const plain = plainFormOf(data);
    if (!plain) return presentation;
    const { where, ...notification } = plain;
    if (presentation.banner || presentation.list) {
      notifications.post({ channel: MESSAGE_CHANNEL, ...notification }).catch(reported(where));
    }
    return HIDDEN;
  });

  const stopListening = notifications.onArrival(({ data }) => {
    const { me, busy } = now();
    const from = senderOf(data);
    if (isMessagePush(data) && from !== me) noteArrival(data.roomId);
    if (decide(data).banner) return; // that is the signal
    const signal = arrivalHaptic({ kind: data.kind, from, me, busy, enabled: soundsOn() });
    if (signal) haptic(signal);
  });

  return () => {
    stopListening();
    undecide();
  };
}

/** Pushes that the phone draws by itself in the background are posted as plain notifications in front. */
function plainFormOf(data: RawPush) {
  if (isChatStyle(data)) {
    const plain = { title: chatPushTitle(data), body: data.line, data: { ...data, style: 'local' } };
    return { where: 'arrivals.chatBanner', ...plain };
  }
  if (!isDrawnStyle(data)) return null;
  const { head, line, answers: _, ...rest } = data;
  return { where: 'arrivals.drawnBanner', title: head, body: line, data: { ...rest, style: 'local' } };
}

/** Lets pushes show while the app is in front, for as long as the component is shown. `busy` means a call or a ring. */
export function useArrivalHaptics(me: string | null, busy: boolean): void {
  const now = useRef({ me, busy });
  useEffect(() => {
    now.current = { me, busy };
  }, [me, busy]);
  useEffect(() => startArrivals(() => now.current), []);
}
