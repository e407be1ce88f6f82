/*
 * Shows the quoted sender and text behind a coloured rule, as a button if the quote can be
 * followed and as a plain group if not.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { heldMenu } from '@/platform/keys/heldMenu';
import { HOLD_MS } from '../../base/Bubble';
import type { LineQuote } from '../threadRow';

type Props = {
  quote: LineQuote;
  mine: boolean;
  /** Of the bubble around it. */
  ink: string;
  /**
   * Without it the block isn't pressable, and `onHold` has no effect either.
   */
  onPress?: () => void;
  onHold?: () => void;
};

/** The message that a line replies to. */
export function QuoteBlock({ quote: { who, text }, mine, ink, onPress, onHold }: Props) {
  const p = useDev2();
  // Speaks the whole text, whereas the name is cut after one line and the text after two.
  const label = `Replying to ${who}: ${text}`;
  // On the user's own bubble the rule takes the bubble's ink, like the words; elsewhere it takes
  // the accent.
  const style = [styles.block, { borderColor: mine ? ink : p.accent.base }];
  const words = (
    <>
      <DText s="small" weight="500" color={mine ? ink : p.accent.text} numberOfLines={1}>
        {who}
      </DText>
      <DText s="meta" color={mine ? ink : p.muted} numberOfLines={2}>
        {text}
      </DText>
    </>
  );
  if (!onPress) {
    return (
      <View accessible role="group" accessibilityLabel={label} style={style}>
        {words}
      </View>
    );
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint="Goes to that message"
      delayLongPress={HOLD_MS}
      onPress={onPress}
      {...heldMenu(onHold)}
      style={style}
    >
      {words}
    </Pressable>
  );
}

const styles = StyleSheet.create({ block: { borderLeftWidth: 2, paddingLeft: space.g8 } });
