/*
 * Picks the component that draws a message by the kind of its row, and gives each what it needs
 * from the line and the chat context. What several kinds have in common, such as the sender, the
 * readers and the hold, is put together once before the switch. A message the user has hidden is
 * swapped for a deleted row first, so its content never reaches the switch. Kinds without a case
 * of their own fall through to a plain Bubble.
 */
import type { ReactNode } from 'react';
import { flareAnswerLabel } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { clockOf } from '@/backend/models/time';
import { toneForProfileId } from '@/design/tokens/tones';
import { sentPicture } from '@/rooms/files/sentPictures';
import { Bubble } from '../../kinds/Bubble';
import { SystemLine } from '../../base/SystemLine';
import type { MessageLine, ReadByMark } from '../lines/threadLines';
import { LineFrame } from '../messages/LineFrame';
import { OnEdge } from '../messages/OnEdge';
import { PhotoRow } from '../messages/PhotoRow';
import type { RowReader, RowSender } from '../messages/rowPeople';
import { ThreadCheckin } from '../messages/ThreadCheckin';
import { VoiceRow } from '../messages/VoiceRow';
import { WordsBubble } from '../messages/WordsBubble';
import { useChat } from './ChatContext';

type Props = {
  line: MessageLine;
  /** It moves in. */
  fresh: boolean;
  starred: boolean;
  /** The sender's. */
  photo: string | null;
  reactions: ReactNode;
  onHold: () => void;
};

/** What a message shows, by its kind. */
export function MessageRow({ line, starred, photo, reactions, onHold, ...props }: Props) {
  const { message, sender, isMine, isHidden, tick, readBy, first } = line;
  // Everything below must go by this row and not by line.row, or a hidden message would show its
  // content again.
  const row = isHidden ? hiddenRow(isMine) : line.row;
  const { id, replyTo } = message;
  const chat = useChat();
  // The user's own messages don't move in here, even when the list counts them as fresh.
  const fresh = props.fresh && !isMine;
  // Undefined for the user and for a sender who isn't known, so their faces lead nowhere.
  const info = sender && !sender.isSelf ? chat.infoOf(sender) : undefined;

  const common = {
    mine: isMine,
    fresh,
    sender: chat.hasFaces && !isMine ? { ...(sender ?? departed(message)), onOpen: info } : undefined,
    senderName: sender?.name,
    showSender: first,
    readers: readBy ? readersOf(readBy) : undefined,
    onHold,
  };
  // For the voice row and the framed Bubble. WordsBubble and PhotoRow take the bare reactions
  // instead.
  const edge = <OnEdge mine={isMine}>{reactions}</OnEdge>;
  /** The user's own say how far they have come, unless the faces of their readers do. */
  const metaOf = (meta: string) => (tick && !readBy ? `${meta} · ${tick}` : meta);

  switch (row.kind) {
    case 'sent':
    case 'received':
      return (
        <WordsBubble
          {...common}
          body={row.body}
          meta={metaOf(row.meta)}
          starred={starred}
          quote={row.quote}
          onQuote={replyTo ? () => chat.onQuote(replyTo) : undefined}
          onTap={onHold}
          reactions={reactions}
        />
      );
    // The tick is added here whenever there is one, also beside the faces of readers, where metaOf
    // would leave it out.
    case 'photo':
      return (
        <PhotoRow
          {...common}
          messageId={id}
          uri={row.uri}
          cacheKey={row.cacheKey}
          still={sentPicture(id)}
          meta={tick ? `${row.meta} · ${tick}` : row.meta}
          onOpen={chat.openerOf(message)}
          reactions={reactions}
        />
      );
    case 'voice': {
      const { uri, length, peaks, tone, meta } = row;
      const note = { uri, path: message.mediaPath, length, peaks, tone, meta: metaOf(meta) };
      return <VoiceRow {...common} {...note} roomId={chat.roomId} messageId={id} reactions={edge} />;
    }
    // Drawn without the common parts: it gets no hold, reactions or readers. Answers go back by
    // flare id and kind, not by message id.
    case 'flare': {
      const [question, tail] = questionOf(row.title);
      return (
        <ThreadCheckin
          from={{ name: row.from, tone: sender?.tone ?? 'neutral', uri: photo }}
          when={clockOf(message.createdAt)}
          question={question}
          tail={tail}
          answers={row.answers.map((key) => ({ key, label: flareAnswerLabel(key) }))}
          onAnswer={(answer) => chat.onAnswer(row.flareId, row.flareKind, answer)}
        />
      );
    }
    // Both messages deleted for everyone and those hidden above end here. They name no sender and
    // don't move in.
    case 'deleted':
      return (
        <LineFrame {...common} showSender={false} fresh={false}>
          <Bubble m={row} />
        </LineFrame>
      );
    case 'system':
      return <SystemLine text={row.body} person={{ letter: row.who, tone: 'neutral' }} />;
    case 'expression':
    case 'video':
    case 'file':
      return (
        <LineFrame {...common}>
          <Bubble
            m={row}
            hasFace={false}
            reactions={edge}
            starred={starred}
            tick={tick}
            invert={chat.invert}
            onHold={onHold}
            onOpen={chat.openerOf(message)}
          />
        </LineFrame>
      );
    // No frame, hold or reactions; the one thing passed on is that a plan has changed.
    default:
      return <Bubble m={row} onPlanChanged={chat.onPlanChanged} />;
  }
}

/** Who has left the circle since. Their own tone tells them from others who have. */
function departed({ senderUserId, senderMemberId }: Message): RowSender {
  // The user id comes first and the member id stands in for it, so the same person keeps one tone
  // across their messages as long as the same id is there.
  return { name: 'Someone', tone: toneForProfileId(senderUserId ?? senderMemberId ?? ''), userId: null };
}

/**
 * The const assertion keeps kind as the literal 'deleted', which the switch needs to tell the rows
 * apart.
 */
const hiddenRow = (self: boolean) => ({ kind: 'deleted', body: 'You deleted this message', self, meta: '' }) as const;

export const readersOf = ({ readers }: ReadByMark): RowReader[] =>
  readers.map(({ memberId, name, tone, userId }) => ({ key: memberId, letter: name, tone, userId }));

/** A question with its last word apart. */
function questionOf(title: string): [question: string, tail: string | undefined] {
  // 'Are you home?' has its last space at 7 and gives 'Are you' and 'home?'. A single word has
  // none, so it stays whole and there is no tail.
  const end = title.lastIndexOf(' ');
  return end < 0 ? [title, undefined] : [title.slice(0, end), title.slice(end + 1)];
}
