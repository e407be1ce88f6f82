/*
 * Lays out one attachment of a chat: the tile for a video or a document, the avatar on others'
 * lines, reactions, and the line of Meta below. The line's state decides what a press does, and
 * the same state shapes the spoken label and the hint, so the three have to change together. A
 * line without `from` is the user's own and stands on the right.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { heldMenu } from '@/platform/keys/heldMenu';
import { spokenTime } from '../kinds/TimeWithStar';
import { HOLD_MS } from '../base/Bubble';
import type { AttachmentLine } from '../thread/threadRow';
import type { Tick } from '../thread/ticks';
import { FileCard } from './FileCard';
import { Meta } from './Meta';
import { VideoTile } from './VideoTile';

type Props = {
  m: AttachmentLine;
  /** Stands left of somebody else's line. */
  avatar?: ReactNode;
  /** Stands above the tile, and is pressed with it. */
  name?: ReactNode;
  /**
   * Called for lines that are not pending.
   */
  onOpen?: () => void;
  /**
   * Called for a failed line that wasn't refused.
   */
  onRetry?: () => void;
  /**
   * Unlike a press, it is handed on in every state, as removing a refused line depends on it.
   */
  onHold?: () => void;
  /** The bubbles' looks, of the user's own lines and of others'. */
  sentBox: ViewStyle;
  receivedBox: ViewStyle;
  /** Of the text in the user's own bubbles. */
  sentColor: string;
  starred?: boolean;
  /** Of the user's own messages. */
  tick?: Tick;
  /** Hang on the tile's lower edge. */
  reactions?: ReactNode;
};

/** A video or a document in a chat. */
export function AttachmentBubble({ m, avatar, name, onOpen, onRetry, onHold, starred = false, ...props }: Props) {
  // Takes `tick` and `reactions` out, which leaves the two boxes and the colour in `look`.
  const { tick, reactions, ...look } = props;
  // While pending, a press never opens: it retries or does nothing. Without an action the line is
  // announced as text and not as a button.
  const act = m.pending ? retryOf(m, onRetry) : onOpen;
  const isSending = m.pending === 'sending';
  return (
    <View style={[styles.line, !m.from && styles.own]}>
      {m.from && avatar}
      <View style={[styles.column, !m.from && styles.toTheRight]}>
        <Pressable
          accessibilityRole={act ? 'button' : 'text'}
          accessibilityLabel={spoken(m, starred, tick)}
          accessibilityHint={hintOf(m, act !== undefined)}
          aria-busy={isSending}
          onPress={act}
          delayLongPress={HOLD_MS}
          {...heldMenu(onHold)}
          style={isSending && styles.sending}
        >
          {name}
          {m.kind === 'video' ? (
            <VideoTile {...m} />
          ) : (
            <FileCard
              m={m}
              box={m.from ? look.receivedBox : look.sentBox}
              ownColor={m.from ? undefined : look.sentColor}
            />
          )}
        </Pressable>
        {reactions}
        <View style={styles.foot}>
          <Meta m={m} starred={starred} tick={tick} />
        </View>
      </View>
    </View>
  );
}

/**
 * A refused line is also 'failed', so `pending` alone doesn't decide. Sending the same file again
 * is not offered for it.
 */
const retryOf = ({ pending, refused }: AttachmentLine, onRetry?: () => void) =>
  pending === 'failed' && !refused ? onRetry : undefined;

/**
 * A video of five seconds from an unnamed sender reads "Someone, 14:30. Video, 0:05". While
 * pending, just "Video, 0:05" is left, without who and when. The tick is passed on for the user's
 * own messages alone.
 */
function spoken(m: AttachmentLine, starred: boolean, tick?: Tick): string {
  const video = (length: string) => (length ? `Video, ${length}` : 'Video');
  const base = m.kind === 'file' ? m.label : video(m.length);
  if (m.pending) return base;
  const who = m.from ? m.from.name || 'Someone' : 'You';
  return `${who}, ${spokenTime(m.meta, starred, m.from ? undefined : tick)}. ${base}`;
}

/**
 * The refusal must be asked first: such a line is 'failed' as well, and would otherwise promise a
 * retry that retryOf doesn't give. A line being sent has no action and so gets no hint.
 */
function hintOf({ kind, pending, refused }: AttachmentLine, hasAct: boolean): string | undefined {
  if (refused) return 'Hold to remove it.';
  if (pending === 'failed') return 'Not sent. Tap to try again.';
  if (!hasAct) return undefined;
  return kind === 'video' ? 'Opens it full screen' : 'Opens the file';
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start', alignSelf: 'flex-start', maxWidth: 300, gap: space[5] },
  own: { alignSelf: 'flex-end' },
  column: { alignItems: 'flex-start', flexShrink: 1, minWidth: 0 },
  toTheRight: { alignItems: 'flex-end' },
  sending: { opacity: 0.7 },
  foot: { marginTop: space[2], marginHorizontal: space[2] },
});
