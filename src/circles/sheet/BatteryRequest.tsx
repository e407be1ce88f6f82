import { useState } from 'react';
import { report } from '@/backend/client/report';
import { sendMessage } from '@/backend/data/messages';
import { uuid } from '@/platform/kept/random';
import { AskLink } from '@/ui/people/AskLink';
import { useBusy } from '@/ui/useBusy';

type Props = {
  roomId: string;
  /** The user's own membership. */
  me: string;
  /** Who is asked. */
  name: string;
};

/** Asks somebody in the room's chat to share their battery. */
export function BatteryRequest({ roomId, me, name }: Props) {
  const [messageId] = useState(uuid); // a second try, after a lost answer, writes no second message
  const [isSent, setSent] = useState(false);
  const { press } = useBusy(async () => {
    try {
      await sendMessage(roomId, me, `${name}, could you share your battery with this circle?`, messageId);
      setSent(true);
    } catch (error) {
      report(error, 'person.askBattery');
    }
  });
  return (
    <AskLink
      done={isSent}
      label={isSent ? 'Asked in the chat' : `Ask ${name} to share their battery`}
      onPress={press}
    />
  );
}
