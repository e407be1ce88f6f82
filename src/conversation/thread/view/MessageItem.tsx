/*
 * Draws one line of the chat with its divider, flash, reactions and readers, which come from the
 * chat's context and from the line itself. The kind of row decides what can be done with it, and a
 * hidden line loses its reactions, swipe and readers. Holding the row and opening the menu by a
 * swipe both end in `hold`, which measures the line first.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import { MessageFlash } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { ReactionPill } from '@/expressions/reactions/ReactionPill';
import { SwipeRow } from '../../parts/SwipeRow';
import { UnreadDivider } from '../../parts/UnreadDivider';
import { ReadBy } from '../cards/ReadBy';
import type { MessageLine } from '../lines/threadLines';
import { REACTABLE, SWIPEABLE, type ThreadRow } from '../threadRow';
import { useChat } from './ChatContext';
import { LineShell } from './LineShell';
import { MessageRow, readersOf } from './MessageRow';

/** A message with all that stands around it. */
export function MessageItem({ line }: { line: MessageLine }) {
  const { message, row, first, day, isHidden } = line;
  const { id } = message;
  const p = useDev2();
  const view = useRef<View>(null);
  const { reactions, divider, flash, onHold, onReply, onReactions } = useChat();
  const isMine = standsRight(row);
  // A hidden line gets no groups even if the context still has some for its id.
  const groups = !isHidden && REACTABLE.has(row.kind) ? reactions.get(id) : undefined;
  const pill = groups && groups.length > 0 && <ReactionPill groups={groups} onPress={() => onReactions(id)} />;
  const showsReaders = !isHidden && row.kind !== 'sent' && row.kind !== 'voice';

  /** The menu stands beside the row. */
  function hold() {
    const drawn = view.current;
    // `onHold` is called in each case, with null for the place when there is no view to measure or
    // its height comes out as 0.
    if (!drawn) return onHold(line, null);
    drawn.measureInWindow((_x, y, _width, height) => onHold(line, height > 0 ? { y, height } : null));
  }

  const content = <MessageRow line={line} reactions={pill} onHold={hold} />;

  return (
    <LineShell ref={view} first={first} day={day}>
      {divider?.id === id && <UnreadDivider count={divider.count} />}
      <View>
        <MessageFlash run={flash?.id === id ? flash.run : null} color={p.accent.wash} radius={radius.card} />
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
  // This has to come before the test for `from`: a voice note has no `from`, so one by somebody
  // else would land on the user's side.
  if ('self' in row) return row.self;
  // The key alone isn't enough, as `from` is optional on photos, videos and files. One without a
  // sender stands right.
  return !('from' in row && row.from);
}
