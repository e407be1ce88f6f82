/*
 * Draws a text bubble with an optional quote above the words, the time in its lower corner and the
 * face beside it. The time is positioned absolutely and takes no room, so `TimeRoom` adds an
 * invisible copy to the end of the text to keep the words clear of it. While `pending` is set,
 * both are left out and `PendingMeta` stands under the bubble instead.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { LinkedText } from '../base/LinkedText';
import type { LineQuote, Pending } from '../thread/threadRow';
import type { Tick } from '../thread/ticks';
import type { BubbleLook, BubbleParts } from './bubbleParts';
import { LineBody } from './LineBody';
import { PendingMeta } from './PendingMeta';
import { spokenTime, TimeWithStar } from './TimeWithStar';

type Props = BubbleParts & {
  /** Somebody else's name; the user's own words have none. */
  speaker?: string;
  body: string;
  meta: string;
  quote?: LineQuote;
  pending?: Pending;
};

/** A line of words, with its time at the end of the last row. */
export function WordsLine({ speaker, body, meta, quote, pending, look, box, face, name, ...rest }: Props) {
  const { c } = useTheme();
  const { starred, tick, onHold, onRetry } = rest;
  // Only a missing `speaker` makes the line the user's own; it sets the side, the widest width and
  // the "You" in the label.
  const isOwn = speaker === undefined;
  const hasFailed = pending === 'failed';
  // Ends in a space because the body follows directly in the label, as in "Ada, 14:30, starred.
  // Hi" when there is no quote.
  const reply = quote ? `Replying to ${quote.who}: ${quote.text}. ` : '';
  // A failed line swaps the hold hint for the retry hint inside `LineBody`. Its words are plain
  // text because a link would take the tap for itself.
  return (
    <View style={[styles.line, isOwn && styles.own]}>
      {face}
      <View style={[styles.column, isOwn && styles.toTheRight]}>
        <LineBody
          role="group"
          accessibilityLabel={
            pending ? undefined : `${speaker ?? 'You'}, ${spokenTime(meta, starred, tick)}. ${reply}${body}`
          }
          accessibilityHint={onHold && 'Hold to reply, keep or copy'}
          {...{ pending, onHold, onRetry }}
          style={[box, isOwn ? styles.ownBox : styles.box, hasFailed && { borderWidth: 1, borderColor: c.rust }]}
        >
          {name}
          {quote && <Quote quote={quote} look={look} />}
          <Text color={look.ink} style={styles.words}>
            {/* All of a failed line tries again, its links too. */}
            {hasFailed ? body : <LinkedText text={body} onHold={onHold} />}
            {!pending && <TimeRoom time={meta} starred={starred} tick={tick} />}
          </Text>
          {!pending && (
            <View style={styles.time}>
              <TimeWithStar time={meta} starred={starred} tick={tick} color={look.faint} readColor={look.read} />
            </View>
          )}
        </LineBody>
        {pending && <PendingMeta pending={pending} dots={false} />}
      </View>
    </View>
  );
}

function Quote({ quote, look }: { quote: LineQuote; look: BubbleLook }) {
  return (
    <View style={[styles.quote, { borderColor: look.quoteBar }]}>
      <Text variant="micro" color={look.faint}>
        {quote.who}
      </Text>
      <Text variant="body.sm" numberOfLines={1} color={look.quoted}>
        {quote.text}
      </Text>
    </View>
  );
}

/** Keeps the last row of the words as much shorter as the time and its marks are wide. */
function TimeRoom({ time, starred, tick }: { time: string; starred: boolean; tick?: Tick }) {
  // Star and ticks are stood in for by no-break spaces: a starred line with ticks gets 4 + 5 = 9
  // before "14:30". These hold marks and time together, while the em space in front lets them move
  // to a new row as one when the last row is full. Variant and `tabular` have to match
  // `TimeWithStar`, or the widths drift apart.
  const marks = (starred ? 4 : 0) + (tick ? 5 : 0);
  return (
    <Text aria-hidden variant="micro" tabular color="transparent">
      {`\u2003${'\u00A0'.repeat(marks)}${time}`}
    </Text>
  );
}

/**
 * The offsets of `time` count from the edges of the bubble, so it stays in the corner however many
 * rows the words take.
 */
const styles = StyleSheet.create({
  words: { textAlign: 'auto' }, // from the right where somebody writes so
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space[5] },
  own: { justifyContent: 'flex-end' },
  column: { alignItems: 'flex-start', flexShrink: 1, minWidth: 0 },
  toTheRight: { alignItems: 'flex-end' },
  box: { maxWidth: 252 },
  ownBox: { maxWidth: 262 },
  quote: { paddingLeft: space[5], marginBottom: space[5], borderLeftWidth: 2 },
  time: { position: 'absolute', right: space[7], bottom: space[4], pointerEvents: 'none' },
});
