import { useEffect } from 'react';
import type { Message } from '@/backend/models/message';
import type { useReactions } from '@/expressions/reactions/useReactions';
import type { PickingChat } from '@/rooms/picking/pickAndHand';
import type { Room } from '@/rooms/room';
import type { useStars } from '@/rooms/stars/useStars';
import type { ThreadState } from '@/rooms/thread/threadState';
import { type Store, useStore } from '@/store';
import { useChainedBack } from '@/ui/back';
import { AttachSheet } from '../../attach/AttachSheet';
import { lineOf, type MessageLine, type Line } from '../lines/threadLines';
import { messageActions } from './messageActions';
import { MessageSheets, type OpenSheet } from './MessageSheets';

/** What is open over the chat, if anything. */
export type ThreadSheet = Store<OpenSheet | { kind: 'attach' } | null>;

type Props = {
  open: ThreadSheet;
  roomId: string;
  /** Undefined once the user isn't in it any more. */
  room: Room | undefined;
  me: string | null;
  /** The other one in a room for two. */
  name: string | undefined;
  bottom: number | undefined;
  lines: readonly Line[] | null;
  thread: ThreadState;
  stars: ReturnType<typeof useStars>;
  reactions: ReturnType<typeof useReactions>;
  picking: PickingChat;
  /** What is written would reach somebody. */
  canWrite: boolean;
  onWrite(text: string, replyTo?: string): void;
  say(text: string): void;
  onReply(message: Message): void;
  onHide(messageId: string): void;
};

/** What opens over a chat: all that can be done with a message, and what to attach. */
export function ThreadSheets({ open, roomId, room, bottom, lines, thread, stars, reactions, ...props }: Props) {
  const sheet = useStore(open);
  const close = () => open.set(null);
  const isLoaded = (messageId: string) => thread.messages.some(({ id }) => id === messageId);
  const hasNothing = sheet?.kind === 'reactions' && !reactions.groups.get(sheet.messageId)?.length;
  useEffect(() => {
    if (hasNothing) open.set(null); // the last reaction was taken back: what can't be seen must not keep the next "back"
  }, [hasNothing, open]);
  useChainedBack(() => {
    if (sheet) close();
    return sheet !== null;
  });

  const actionsOf = (line: MessageLine) =>
    messageActions(line, {
      isMember: room !== undefined,
      canWrite: props.canWrite,
      isStarred: stars.ids.has(line.message.id),
      isLoaded: isLoaded(line.message.id),
      close,
      reply: props.onReply,
      star: stars.toggle,
      say: props.say,
      hide: props.onHide,
      erase: (messageId) => open.set({ kind: 'erase', messageId }),
      report: (message) => open.set({ kind: 'report', message }),
    });

  if (!sheet) return null;
  if (sheet.kind === 'attach') return <AttachSheet {...props.picking} bottom={bottom} onClose={close} />;
  return (
    <MessageSheets
      // The message may be deleted while its menu is open.
      sheet={sheet.kind === 'menu' ? { ...sheet, line: lineOf(lines, sheet.line.message.id) ?? sheet.line } : sheet}
      roomId={roomId}
      me={props.me}
      people={thread.people}
      isMember={room !== undefined}
      canWrite={props.canWrite}
      reactions={reactions.groups}
      actions={actionsOf}
      name={props.name}
      bottom={bottom}
      onOpen={open.set}
      onQuickText={(text, { id }) => props.onWrite(text, isLoaded(id) ? id : undefined)}
      onReact={reactions.react}
      erase={thread.eraseForEveryone}
    />
  );
}
