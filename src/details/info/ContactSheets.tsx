/*
 * Draws the one sheet that is open over the contact page and carries out what it confirms. The
 * page stores a ContactSheet value, whose `kind` picks the branch and whose other fields are the
 * data for it. Blocking and unblocking report back through `onBlocked` and close the sheet,
 * whereas deleting the chat finishes the whole flow. `attempt` runs these actions and supplies the
 * error that the sheet shows.
 */
import { leaveWords } from '@/rooms/leaveWords';
import { blockPerson, unblockPerson } from '@/rooms/people/blocks';
import { removeConnection } from '@/rooms/people/connections';
import { ReportSheet } from '@/conversation/overlays/ReportSheet';
import type { RoomMember } from '@/rooms/room';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { ConfirmSheet } from '../kit/ConfirmSheet';
import { PhotoViewer } from '../kit/PhotoViewer';
import { ClearSheet } from './ClearSheet';
import { useAttempt } from './useAttempt';

/** What stands over the info about somebody. It keeps what it is about, also when that is gone meanwhile. */
export type ContactSheet =
  | { kind: 'photo'; uri: string }
  | { kind: 'block' | 'unblock' }
  | { kind: 'clear'; chatId: string }
  | { kind: 'delete'; connectionId: string }
  | { kind: 'report'; roomId: string };

type Props = {
  sheet: ContactSheet;
  them: RoomMember;
  onBlocked: (isBlocked: boolean) => void;
  onClose: () => void;
};

/**
 * Mounted only while a sheet is open, so an error from an earlier attempt is gone when a sheet is
 * opened again.
 */
export function ContactSheets({ sheet, them: { name, userId, memberId }, onBlocked, onClose }: Props) {
  const { refresh } = useRoomStores();
  const finish = useFinishFlow();
  const { error, attempt } = useAttempt();
  // Serves both directions. The page is told only once the request succeeded, so a failure leaves
  // its block state as it was and the sheet open.
  async function setBlocked(isBlocked: boolean) {
    await (isBlocked ? blockPerson : unblockPerson)(userId);
    onBlocked(isBlocked);
    onClose();
    // Not awaited, so the success text doesn't depend on the room stores being read again.
    void refresh();
  }
  // Takes the id from the sheet and not from the page, where the connection may have vanished by
  // the time the user confirms.
  async function end(connectionId: string) {
    await removeConnection(connectionId);
    finish('/signals', []); // also closes the screens beneath, the chat itself among them
    void refresh();
  }

  // Shared by the three confirmations built here. ClearSheet is left out because it runs its own
  // attempt and holds its own error.
  const common = { error, onCancel: onClose };
  switch (sheet.kind) {
    case 'photo':
      return <PhotoViewer uri={sheet.uri} label={`${name}'s picture`} onClose={onClose} />;
    case 'block':
      return (
        <ConfirmSheet
          {...common}
          title={`Block ${name}?`}
          body={`${name} won't be told. You stop seeing each other's messages, presence and calls everywhere in Velmora, in every circle you share. You can unblock them here.`}
          confirm={`Block ${name}`}
          working="Blocking…"
          onConfirm={() =>
            attempt(
              () => setBlocked(true),
              'contactInfo.block',
              `${name} wasn't blocked. Try again.`,
              `${name} is blocked`,
            )
          }
        />
      );
    // Undoes a block and takes nothing away, hence `danger={false}`, unlike the other
    // confirmations here.
    case 'unblock':
      return (
        <ConfirmSheet
          {...common}
          danger={false}
          title={`Unblock ${name}?`}
          body={`${name} won't be told. Anything they sent while blocked stays hidden; what you both send from now on reaches each other.`}
          confirm={`Unblock ${name}`}
          working="Unblocking…"
          onConfirm={() =>
            attempt(
              () => setBlocked(false),
              'contactInfo.unblock',
              `${name} wasn't unblocked. Try again.`,
              `${name} is unblocked`,
            )
          }
        />
      );
    case 'clear':
      return <ClearSheet chatId={sheet.chatId} other={name} onDone={onClose} />;
    // Borrows the wording for leaving a direct room. A minimal object with kind and name is enough
    // for it, so no full Room has to be at hand.
    case 'delete':
      return (
        <ConfirmSheet
          {...common}
          {...leaveWords({ kind: 'direct', name }, [name])}
          onConfirm={() =>
            attempt(
              () => end(sheet.connectionId),
              'contactInfo.delete',
              "The chat wasn't deleted. Nothing changed. Try again.",
              'Chat deleted',
            )
          }
        />
      );
    case 'report':
      return <ReportSheet what={name} memberId={memberId} constellationId={sheet.roomId} onClose={onClose} />;
  }
}
