/*
 * Draws one line of words: a frame, in it a pressable bubble with an optional quote above the
 * text, then the reactions and a foot with star, status and readers' faces. `pending` steers much
 * of this: a failed line becomes a button that sends again and shows its text without links, and a
 * line being sent is dimmed. What is seen is also spoken, since the bubble's label joins speaker,
 * quote, body and status into one sentence.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { heldMenu } from '@/platform/keys/heldMenu';
import { IconStar } from '@/ui/dev2/icons';
import { HOLD_MS } from '../../base/Bubble';
import { LinkedText } from '../../base/LinkedText';
import type { LineQuote, Pending } from '../threadRow';
import { bubbleCorners, bubbleEdge } from './bubbleShape';
import { LineFrame } from './LineFrame';
import { lineStatus } from './lineStatus';
import { OnEdge } from './OnEdge';
import { QuoteBlock } from './QuoteBlock';
import type { RowReader, RowSender } from './rowPeople';
import { StatusText } from './StatusText';

/**
 * Readers beyond this are left out without a count: of 8, the first 6 get a face.
 */
const MOST_FACES = 6;
/** Other texts move words down to keep the last one company, which leaves gaps in a bubble. */
const filling: object = { textWrapStyle: 'auto', textAlign: 'auto' };

type Props = {
  body: string;
  mine: boolean;
  meta: string;
  starred?: boolean;
  sender?: RowSender;
  /** The name of a sender who isn't shown, for who listens. */
  senderName?: string;
  showSender?: boolean;
  readers?: readonly RowReader[];
  quote?: LineQuote;
  pending?: Pending;
  onHold?: () => void;
  /** Takes the place of `onTap` once sending has failed. */
  onRetry?: () => void;
  fresh?: boolean;
  onQuote?: () => void;
  onTap?: () => void;
  /** The pill on the bubble's edge. */
  reactions?: ReactNode;
};

/** A line of words. */
export function WordsBubble({ body, mine, meta, sender, quote, pending, onHold, ...props }: Props) {
  const { starred = false, showSender = false, fresh = false, readers = [] } = props;
  const p = useDev2();
  // `ink` goes to the text and the quote. The rest is spread onto the bubble as a style, so a key
  // added in `coloursOf` ends up there unless it is taken out here too.
  const { ink, ...ground } = coloursOf(mine, p);
  const hasFailed = pending === 'failed';
  // A failed line doesn't fall back to `onTap`: without `onRetry` a press does nothing, and only
  // `onHold` keeps the bubble focusable.
  const onPress = hasFailed ? props.onRetry : props.onTap;
  // `||` lets an empty name fall through to the next one, which `??` would not.
  const speaker = mine ? 'You' : sender?.name || props.senderName || 'Someone';
  const reply = quote ? `replying to ${quote.who}, ` : '';
  return (
    <LineFrame {...{ mine, sender, showSender, fresh }}>
      <Pressable
        role={hasFailed ? 'button' : 'group'}
        accessibilityLabel={`${speaker}: ${reply}${body}, ${lineStatus(meta, pending)}`}
        accessibilityHint={onHold && 'Hold for options'}
        focusable={Boolean(onPress ?? onHold)}
        delayLongPress={HOLD_MS}
        hitSlop={2}
        onPress={onPress}
        {...heldMenu(onHold)}
        style={[styles.bubble, bubbleCorners(mine), ground, pending === 'sending' && styles.sending]}
      >
        {quote && <QuoteBlock quote={quote} mine={mine} ink={ink} onPress={props.onQuote} onHold={onHold} />}
        <DText s="bubble" color={ink} textBreakStrategy="simple" style={filling}>
          {/* All of a failed line tries again, its links too. */}
          {hasFailed ? body : <LinkedText text={body} onHold={onHold} />}
        </DText>
      </Pressable>
      <OnEdge mine={mine}>{props.reactions}</OnEdge>
      {/* The bubble's own label has all of this except the readers. */}
      <View aria-hidden={readers.length === 0} style={styles.foot}>
        {starred && <IconStar size={10} color={p.fainter} fill={p.fainter} />}
        <StatusText meta={meta} pending={pending} isRead={readers.length > 0} />
        {readers.slice(0, MOST_FACES).map(({ key, ...reader }) => (
          <ReaderFace key={key} {...reader} />
        ))}
      </View>
    </LineFrame>
  );
}

/**
 * A component of its own because it calls a hook: inside the `map` above, the number of hooks
 * would change with the number of readers.
 */
function ReaderFace({ letter, tone, userId }: Omit<RowReader, 'key'>) {
  const uri = usePersonPhoto(userId);
  return <Hex size={14} height={16} letterSize={6} {...{ letter, tone, uri }} accessibilityLabel={letter} />;
}

function coloursOf(mine: boolean, p: Dev2Palette) {
  if (!mine) return { ink: p.bubbleInText, backgroundColor: p.bubbleIn, ...bubbleEdge(p) };
  // Only a line of one's own that is neither on the dark theme nor in a room gets the plain tile
  // with ordinary text.
  const isDeep = p.theme === 'dark' || p.room;
  return isDeep ? { ink: p.bubbleOutText, backgroundColor: p.bubbleOut } : { ink: p.text, backgroundColor: p.tile2 };
}

const styles = StyleSheet.create({
  bubble: {
    overflow: 'hidden', // of accents, any number can stand on one another
    maxWidth: 250,
    gap: space.g6,
    paddingVertical: space.g10,
    paddingHorizontal: space.g14,
  },
  sending: { opacity: 0.7 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 3, marginTop: space.g4, marginHorizontal: space.g4 },
});
