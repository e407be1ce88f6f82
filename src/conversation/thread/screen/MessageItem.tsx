import { useRef } from 'react';
import { View } from 'react-native';
import { MessageFlash } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import type { ReactionGroup } from '@/expressions/reactions/reaction';
import { ReactionPill } from '@/expressions/reactions/ReactionPill';
import { SwipeRow } from '../../base/SwipeRow';
import { UnreadDivider } from '../../base/UnreadDivider';
import { ReadBy } from '../messages/ReadBy';
import type { MessageLine } from '../lines/threadLines';
import { REACTABLE, SWIPEABLE, type ThreadRow } from '../threadRow';
import { useArrivalOnce, useChat, useMarks } from './ChatContext';
import { LineShell } from './LineShell';
import { MessageRow, readersOf } from './MessageRow';

/** A message as the chat marks it. It is drawn anew only when it has changed itself, or one of its own marks. */
export function MessageItem({ line }: { line: MessageLine }) {
  const { id } = line.message;
  const { starred, reactions, divider, flash, photos } = useMarks();
  return (
    <Marked
      line={line}
      fresh={useArrivalOnce(id)}
      starred={starred.has(id)}
      groups={reactions.get(id)}
      newFromHere={divider?.id === id ? divider.count : null}
      flash={flash?.id === id ? flash.run : null}
      photo={photos.get(line.sender?.userId ?? '') ?? null}
    />
  );
}

type Props = {
  line: MessageLine;
  fresh: boolean;
  starred: boolean;
  groups: readonly ReactionGroup[] | undefined;
  /** How many new messages begin with it. */
  newFromHere: number | null;
  flash: number | null;
  /** The sender's. */
  photo: string | null;
};

/** A message with all that stands around it. */
function Marked({ line, groups, newFromHere, flash, ...marks }: Props) {
  const { message, row, first, day, isHidden } = line;
  const { id } = message;
  const p = useDev2();
  const view = useRef<View>(null);
  const { onHold, onReply, onReactions } = useChat();
  const isMine = standsRight(row);
  const showsGroups = !isHidden && REACTABLE.has(row.kind) && groups && groups.length > 0;
  const pill = showsGroups && <ReactionPill groups={groups} onPress={() => onReactions(id)} />;
  const showsReaders = !isHidden && row.kind !== 'sent' && row.kind !== 'voice';

  /** The menu stands beside the row. */
  function hold() {
    const drawn = view.current;
    if (!drawn) return onHold(line, null);
    drawn.measureInWindow((_x, y, _width, height) => onHold(line, height > 0 ? { y, height } : null));
  }

  const content = <MessageRow {...marks} line={line} reactions={pill} onHold={hold} />;

  return (
    <LineShell ref={view} first={first} day={day}>
      {newFromHere !== null && <UnreadDivider count={newFromHere} />}
      <View>
        {flash !== null && <MessageFlash run={flash} color={p.accent.wash} radius={radius.card} />}
        {!isHidden && SWIPEABLE.has(row.kind) ? (
          <SwipeRow mine={isMine} onReply={onReply && (() => onReply(message))} onMenu={hold}>
            {content}
          </SwipeRow>
        ) : (
          content
        )}
      </View>
      {showsReaders && line.readBy && <ReadBy line={line.readBy.line} readers={readersOf(line.readBy)} />}
    </LineShell>
  );
}

/** Whether a line keeps to the user's side. Cards and notices do, unless they name who they are from. */
export function standsRight(row: ThreadRow): boolean {
  if (row.kind === 'sent') return true;
  if (row.kind === 'received') return false;
  if ('self' in row) return row.self;
  return !('from' in row && row.from);
}
