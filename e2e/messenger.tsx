import type { Session } from '@supabase/supabase-js';
import { createRoot } from 'react-dom/client';
import { supabase } from '@/backend/client/supabase';
import { sendMessage } from '@/backend/data/messages';
import type { PushTap } from '@/backend/models/push';
import { useArrivalHaptics } from '@/backend/push/arrivals';
import { usePushTaps } from '@/backend/push/pushTaps';
import { registerThisPhone } from '@/backend/push/registration';
import { notifications } from '@/platform/notifications';

/** The app as far as messages and their notifications go, without any screens. */
const messenger = {
  sendMessage,
  /** What the tapped notifications asked to open. */
  taps: [] as PushTap[],
  /** The bodies of the notifications that stand on the phone. */
  shown: async () => (await notifications.shown()).map(({ body }) => body),
  /** Signs in, and answers whether pushes arrive here from now on. */
  async start(session: Session | null): Promise<boolean> {
    if (!session) return false;
    await supabase.auth.setSession(session);
    createRoot(document.body).render(<Notifications me={session.user.id} />);
    return (await registerThisPhone(session.user.id)) !== null;
  },
};

const open = (tap: PushTap) => void messenger.taps.push(tap);

function Notifications({ me }: { me: string }) {
  useArrivalHaptics(me, false);
  usePushTaps(open);
  return null;
}

export type Messenger = typeof messenger;
Object.assign(globalThis, { messenger });
