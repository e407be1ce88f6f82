/*
 * Draws the one sheet that is open over a chat about a message: the menu, the emoji picker, the
 * reactions, the erase question or the report. It holds no state itself. Which sheet is open
 * belongs to the parent, and onOpen moves it to another or, with null, closes it. Reactions from
 * the menu, the picker and the reactions sheet all pass through react, so they close, announce and
 * report back in the same way.
 */
import type { Message } from '@/backend/models/message';
import { QUICK_REACTIONS } from '@/expressions/reactions/quickReactions';
import type { ReactionGroup } from '@/expressions/reactions/reaction';
import { ReactionPicker } from '@/expressions/reactions/ReactionPicker';
import { ReactionRow } from '@/expressions/reactions/ReactionRow';
import { ReactionsSheet } from '@/expressions/reactions/ReactionsSheet';
import { screenReader } from '@/platform/keys/screenReader';
import type { RoomPerson } from '@/rooms/room';
import type { Anchor } from '../../overlays/menuPlace';
import { type MenuAction, MessageMenu } from '../../overlays/MessageMenu';
import { ReportSheet } from '../../overlays/ReportSheet';
import type { MessageLine } from '../lines/threadLines';
import { senderOf } from '../sender';
import { REACTABLE } from '../threadRow';
import { EraseSheet } from './EraseSheet';
import { standsRight } from './MessageItem';

/** What is open over the chat about one message. */
export type OpenSheet =
  | { kind: 'menu'; line: MessageLine; anchor: Anchor | null }
  | { kind: 'picker' | 'reactions' | 'erase'; messageId: string }
  | { kind: 'report'; message: Message };

type Props = {
  sheet: OpenSheet;
  roomId: string;
  me: string | null;
  people: readonly RoomPerson[];
  /** The user is in the room. Who was removed can still report what they see. */
  isMember: boolean;
  canWrite: boolean;
  reactions: ReadonlyMap<string, readonly ReactionGroup[]>;
  /** Of the held message. */
  actions: (line: MessageLine) => readonly MenuAction[];
  /** The other one in a room for two. */
  name: string | undefined;
  /**
   * Used by the report sheet only.
   */
  bottom: number | undefined;
  onOpen: (sheet: OpenSheet | null) => void;
  onQuickText: (text: string, message: Message) => void;
  onReact: (messageId: string, emoji: string) => void;
  erase: (messageId: string) => Promise<void>;
};

/**
 * Offered in the menu as they stand here, and handed on in the same words with the held message.
 */
const QUICK_TEXTS = ['yes', 'soon', 'sorry', 'ha'];

export function MessageSheets({ sheet, people, isMember, reactions, me, onOpen, ...props }: Props) {
  const close = () => onOpen(null);
  // The emoji of the first group the user is part of, or null if they haven't reacted.
  const chosenFor = (messageId: string) => reactions.get(messageId)?.find(({ mine }) => mine)?.emoji ?? null;
  function react(messageId: string, emoji: string) {
    close();
    // Picking the emoji that is already chosen takes it back: with ❤️ chosen, ❤️ says 'Removed ❤️'
    // and 👍 says 'Reacted 👍'. This has to be worked out before onReact, which may change the
    // reactions it is compared with.
    screenReader.announce(chosenFor(messageId) === emoji ? `Removed ${emoji}` : `Reacted ${emoji}`);
    props.onReact(messageId, emoji);
  }
  // An empty name falls back too, not only a missing person.
  const nameOf = (userId: string) => people.find((person) => person.userId === userId)?.name || 'Someone';
  switch (sheet.kind) {
    case 'menu': {
      const { message, row } = sheet.line;
      // Each part of the menu has its own condition: quick texts need the right to write,
      // reactions need membership and a kind that takes them. The button for more emoji opens the
      // picker in place of the menu, without closing in between.
      return (
        <MessageMenu
          anchor={sheet.anchor}
          mine={standsRight(row)}
          quick={props.canWrite ? QUICK_TEXTS : []}
          onQuick={(text) => {
            close();
            props.onQuickText(text, message);
          }}
          actions={props.actions(sheet.line)}
          reactions={
            isMember &&
            REACTABLE.has(row.kind) && (
              <ReactionRow
                quick={QUICK_REACTIONS}
                chosen={chosenFor(message.id)}
                onPick={(emoji) => react(message.id, emoji)}
                onMore={() => onOpen({ kind: 'picker', messageId: message.id })}
              />
            )
          }
          onClose={close}
        />
      );
    }
    case 'picker':
      return <ReactionPicker onPick={(emoji) => react(sheet.messageId, emoji)} onClose={close} />;
    case 'reactions': {
      const groups = reactions.get(sheet.messageId) ?? [];
      // The last reaction can go while this sheet is open. Nothing is drawn then, but the parent
      // still counts the sheet as open until it is told otherwise.
      if (groups.length === 0) return null;
      return (
        <ReactionsSheet
          groups={groups}
          nameOf={nameOf}
          me={me}
          onTakeBack={(emoji) => react(sheet.messageId, emoji)}
          onClose={close}
        />
      );
    }
    case 'erase':
      // The promise is passed through, so a refusal by the parent's erase shows up in the sheet,
      // which stays open.
      return <EraseSheet name={props.name} erase={() => props.erase(sheet.messageId)} onClose={close} />;
    case 'report': {
      const { id, senderMemberId } = sheet.message;
      // Outside the room the report goes without a room id and rests on the message id alone.
      // Whoever can't be found among the people is offered for blocking as 'Someone'.
      return (
        <ReportSheet
          what="this message"
          constellationId={isMember ? props.roomId : undefined}
          messageId={id}
          memberId={senderMemberId ?? undefined}
          blockWho={senderOf(sheet.message, people)?.name || 'Someone'}
          bottom={props.bottom}
          onClose={close}
        />
      );
    }
  }
}
