/*
 * Draws the lines of the secret chat and keeps the scroll position right as they change. Each line
 * is memoized and gets plain values, so a new message redraws little else. The scroll view
 * remembers its last height, offset and end lines; when the content changes height, it compares
 * them with the present ones to tell older lines at the top from everything else. Scrolling up
 * near the top asks the owner for more.
 */
import { memo, type ReactNode, useRef } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';
import { stampOf } from '@/backend/models/time';
import { lineStatus } from '@/conversation/thread/messages/lineStatus';
import type { Pending } from '@/conversation/thread/threadRow';
import { MessageIn } from '@/design/motion/MessageIn';
import { useFreshIds } from '@/design/motion/useFreshIds';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { SecretBubble } from './kit/SecretBubble';
import { SecretNote } from './kit/SecretNote';
import type { SecretLine } from './store/secretHistory';

type LinesProps = {
  lines: readonly SecretLine[];
  /** What isn't out yet is on its way. Without that it has failed. */
  isSending: boolean;
  /**
   * Takes no id: the same function serves every line that failed.
   */
  onRetry: () => void;
};

/** What was written, the newest last. */
export function SecretLines({ lines, isSending, onRetry }: LinesProps) {
  const fresh = useFreshIds(lines.map(({ id }) => id));
  // Local midnight as a number. The tick may render this again, but the value stays equal all day,
  // so the memoized lines are redrawn only when the day changes.
  const today = new Date(useTick()).setHours(0, 0, 0, 0);
  // Fields are passed one by one, so that memo compares values and a new array of equal lines
  // redraws nothing. Only unsent lines get onRetry, so a new function there doesn't touch the
  // others.
  return lines.map(({ id, who, body, at, isUnsent }) => (
    <Line
      key={id}
      fresh={fresh.has(id)}
      who={who}
      body={body}
      at={at}
      today={today}
      {...(isUnsent && { pending: isSending ? 'sending' : 'failed', onRetry })}
    />
  ));
}

type LineProps = Pick<SecretLine, 'who' | 'body' | 'at'> & {
  fresh: boolean;
  today: number;
  pending?: Pending;
  onRetry?: () => void;
};

/** Remembered: each text that comes would draw hundreds anew. */
const Line = memo(function Line({ fresh, who, body, at, today, pending, onRetry }: LineProps) {
  const time = stampOf(new Date(at).toISOString(), today);
  return (
    <MessageIn fresh={fresh} mine={who === 'me'}>
      {who === 'line' ? (
        <SecretNote>{body}</SecretNote>
      ) : (
        <SecretBubble
          mine={who === 'me'}
          body={body}
          meta={lineStatus(time, pending)}
          {...(pending === 'failed' && { onRetry })}
        />
      )}
    </MessageIn>
  );
});

/** How near the top asks for older lines. */
const NEAR_TOP = 300;

type Props = {
  /**
   * Null while there is no list yet; the comparisons below then work with undefined ends.
   */
  lines: readonly SecretLine[] | null;
  /** Called near the top, also more than once. */
  onTop: () => void;
  children: ReactNode;
};

/** Stays at its end, except where older lines come in at the top: then it stays with what was read. */
export function SecretScroll({ lines, onTop, children }: Props) {
  const scroll = useRef<ScrollView>(null);
  // Kept in a ref because it changes with every scroll event and nothing drawn depends on it.
  const before = useRef({ height: 0, y: 0, first: lines?.[0], last: lines?.at(-1) });

  // Runs once the new height is laid out. If older lines raise it from 1000 to 1400 while y is
  // 200, the new offset is 200 + 1400 - 1000 = 600, and the same text stays under the eye.
  function follow(height: number) {
    const { height: was, y, first, last } = before.current;
    const isSameEnd = lines?.at(-1)?.id === last?.id;
    // Older lines came in if the last line is the same and the former first one now has others
    // before it. An index of 0 means nothing was added on top, and -1 that the line is gone; both
    // go to the end.
    const isOlder = isSameEnd && (lines?.findIndex(({ id }) => id === first?.id) ?? 0) > 0;
    if (isOlder) scroll.current?.scrollTo({ y: y + height - was, animated: false });
    else scroll.current?.scrollToEnd({ animated: false });
    before.current = { height, y, first: lines?.[0], last: lines?.at(-1) };
  }

  return (
    <ElasticScrollView
      ref={scroll}
      style={{ flex: 1 }}
      onScroll={({ nativeEvent }) => {
        const { y } = nativeEvent.contentOffset;
        // Compared before y is overwritten in the next line, or it would never count as up.
        const isUp = y < before.current.y;
        before.current.y = y;
        // Only on the way up, so the jumps to the end and the shift after older lines, which both
        // move down, don't ask for more by themselves.
        if (isUp && y < NEAR_TOP) onTop();
      }}
      onContentSizeChange={(_, height) => follow(height)}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.content}
    >
      {children}
    </ElasticScrollView>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: space.g12, paddingBottom: space.g18, paddingHorizontal: space.gutter, gap: space.g10 },
});
