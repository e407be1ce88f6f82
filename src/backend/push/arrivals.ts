import { useEffect, useRef } from 'react';
import { reported } from '@/backend/client/report';
import { noteArrival } from '@/backend/data/delivered';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { MESSAGE_CHANNEL } from './channels';
import { clearByPush } from './clearChat';
import { inFront } from './inFront';
import { isOpen, openRoom } from './openRooms';
import { chatPushTitle, isChatStyle, isDrawnStyle, isMessagePush, POSTED, type RawPush, senderOf } from './pushData';
import { arrivalHaptic, haptic, loadSounds, soundsOn } from './sounds';

const SHOWN = { banner: true, list: true, sound: true };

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

  // A phone asks this only about what is posted here: for pushes, which carry data alone, it shows nothing by itself. A
  // ring is posted when the app goes behind another, and for a moment the phone takes it to be in front still.
  const undecide = notifications.present(({ data }) => (data.kind === 'call' ? SHOWN : decide(data)));

  const stopListening = notifications.onArrival((arrived) => {
    const { data } = arrived;
    if (data.style === POSTED) return;
    const { me, busy } = now();
    const from = senderOf(data);
    if (isMessagePush(data) && from !== me) noteArrival(data.roomId);
    void clearByPush(data);
    const { banner, list } = decide(data);
    if (banner || list) {
      notifications.post({ channel: MESSAGE_CHANNEL, ...plainFormOf(arrived) }).catch(reported('arrivals.post'));
    }
    if (banner) return; // that is the signal
    const signal = arrivalHaptic({ kind: data.kind, from, me, busy, enabled: soundsOn() });
    if (signal) haptic(signal);
  });

  return () => {
    stopListening();
    undecide();
  };
}

/** A push as a plain notification, also where the phone draws it by itself in the background. */
function plainFormOf({ title, body, data }: AppNotification) {
  if (isChatStyle(data)) return { title: chatPushTitle(data), body: data.line, data: { ...data, style: POSTED } };
  if (!isDrawnStyle(data)) return { title: title ?? 'Velmora', body: body ?? '', data: { ...data, style: POSTED } };
  const { head, line, answers: _, ...rest } = data;
  return { title: head, body: line, data: { ...rest, style: POSTED } };
}

/** Lets pushes show while the app is in front, for as long as the component is shown. `busy` means a call or a ring. */
export function useArrivalHaptics(me: string | null, busy: boolean): void {
  const now = useRef({ me, busy });
  useEffect(() => {
    now.current = { me, busy };
  }, [me, busy]);
  useEffect(() => startArrivals(() => now.current), []);
}
