import { createContext, useContext, useEffect, useState } from 'react';
import type { Message } from '@/backend/models/message';
import type { ReactionGroup } from '@/expressions/reactions/reaction';
import type { RoomPerson } from '@/rooms/room';
import type { Anchor } from '../../overlays/menuPlace';
import type { MessageLine } from '../lines/threadLines';
import type { Flash } from '../scroll/flash';

/** What a chat marks some of its rows with. Whatever changes here, each row looks for what is its own. */
export type ChatMarks = {
  starred: ReadonlySet<string>;
  reactions: ReadonlyMap<string, readonly ReactionGroup[]>;
  /** Where "new messages" stands. */
  divider: { id: string; count: number } | null;
  flash: Flash | null;
  /** The rows that came in while the chat was open. */
  fresh: ReadonlySet<string>;
  /** Those of them that have been drawn. The list takes rows away and brings them back; they arrive only once. */
  arrived: Set<string>;
  /** Addresses by user id. */
  photos: ReadonlyMap<string, string>;
};

/** What all rows of an open chat share, and what can be done with them. Another value draws every row anew. */
export type ChatContextValue = {
  roomId: string;
  /** Others' lines show who wrote them. */
  hasFaces: boolean;
  /** The user's own boxes are outlined. */
  invert: boolean;
  onHold(line: MessageLine, anchor: Anchor | null): void;
  /** Left out where the user can't write. */
  onReply?(message: Message): void;
  onQuote(messageId: string): void;
  onReactions(messageId: string): void;
  onAnswer(flareId: string, kind: string, answer: string): void;
  onPlanChanged(): void;
  /** What a press on a message's attachment does, if anything. */
  openerOf(message: Message): (() => void) | undefined;
  /** Where a press on somebody's face leads. */
  infoOf(person: RoomPerson): { label: string; open: () => void };
  onRetry(localId: string): void;
  onDiscard(localId: string): void;
};

export const ChatContext = createContext<ChatContextValue | null>(null);
export const MarksContext = createContext<ChatMarks | null>(null);

export function useChat(): ChatContextValue {
  const chat = useContext(ChatContext);
  if (!chat) throw new Error('useChat outside RoomThread');
  return chat;
}

export function useMarks(): ChatMarks {
  const marks = useContext(MarksContext);
  if (!marks) throw new Error('useMarks outside RoomThread');
  return marks;
}

/** Whether a row that is drawn for the first time is to move in. */
export function useArrivalOnce(key: string): boolean {
  const { fresh, arrived } = useMarks();
  const [moves] = useState(() => fresh.has(key) && !arrived.has(key));
  useEffect(() => void arrived.add(key), [arrived, key]);
  return moves;
}
