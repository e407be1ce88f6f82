import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { blockPerson, unblockPerson } from '@/circles/blocks';
import { removeConnection } from '@/circles/connections';
import type { RoomMember } from '@/rooms/room';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { ConfirmSheet } from '../kit/ConfirmSheet';
import { ClearSheet } from './ClearSheet';

export type ContactSheet = 'block' | 'unblock' | 'clear' | 'delete';

type Props = {
  sheet: ContactSheet;
  them: RoomMember;
  chatId: string | null;
  connectionId: string | undefined;
  onBlocked: (isBlocked: boolean) => void;
  onClose: () => void;
};

/** Asks before what changes how the user and somebody else stand. */
export function ContactSheets({ sheet, them: { name, userId }, chatId, connectionId, onBlocked, onClose }: Props) {
  const { refresh } = useRoomStores();
  const finish = useFinishFlow();
  const [error, setError] = useState<string | null>(null);

  const tried = (where: string, fallback: string, work: () => Promise<void>) => async () => {
    setError(null);
    try {
      await work();
      return true;
    } catch (failure) {
      report(failure, where);
      setError(humanError(failure, fallback));
      return false;
    }
  };
  async function setBlocked(isBlocked: boolean) {
    await (isBlocked ? blockPerson : unblockPerson)(userId);
    onBlocked(isBlocked);
    onClose();
    void refresh();
  }

  const common = { error, onCancel: onClose };
  switch (sheet) {
    case 'clear':
      return chatId && <ClearSheet chatId={chatId} other={name} onDone={onClose} />;
    case 'block':
      return (
        <ConfirmSheet
          {...common}
          title={`Block ${name}?`}
          body={`${name} won't be told. You stop seeing each other's messages, presence and calls everywhere in Velmora, in every circle you share. You can unblock them here.`}
          confirm={`Block ${name}`}
          working="Blocking…"
          onConfirm={tried('contactInfo.block', `${name} wasn't blocked. Try again.`, () => setBlocked(true))}
        />
      );
    case 'unblock':
      return (
        <ConfirmSheet
          {...common}
          danger={false}
          title={`Unblock ${name}?`}
          body={`${name} won't be told. Anything they sent while blocked stays hidden; what you both send from now on reaches each other.`}
          confirm={`Unblock ${name}`}
          working="Unblocking…"
          onConfirm={tried('contactInfo.unblock', `${name} wasn't unblocked. Try again.`, () => setBlocked(false))}
        />
      );
    case 'delete':
      return (
        <ConfirmSheet
          {...common}
          title="Delete chat?"
          body={`This ends your connection with ${name}, and the chat is deleted for both of you. They aren't told why. Circles you share are not affected.`}
          confirm="Delete chat"
          working="Deleting…"
          onConfirm={tried('contactInfo.delete', "The chat wasn't deleted. Nothing changed. Try again.", async () => {
            await removeConnection(connectionId ?? '');
            finish('/signals', []); // the chat itself is among the screens beneath
            void refresh();
          })}
        />
      );
  }
}
