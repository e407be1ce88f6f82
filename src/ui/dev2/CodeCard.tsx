/*
 * Shows a code in large, selectable type, with an optional note of the time left and up to two
 * buttons. The card keeps no state: it neither counts the time down nor shares or copies anything,
 * so the caller renews the words and does the work in the callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { Button } from './Button';

type Props = {
  /**
   * Read out character by character: "7K2" becomes "7 K 2" for a screen reader, which might
   * otherwise say it as a word or a number.
   */
  code: string;
  /** A remaining time in words, such as "12 minutes". */
  expiresIn?: string;
  /**
   * Brings its button with it, as `onCopy` does. Both buttons have flex 1, so one alone fills the
   * row and two share it evenly.
   */
  onShare?: () => void;
  onCopy?: () => void;
  kicker?: string;
};

/** Shows a code for somebody else to type. */
export function CodeCard({ code, expiresIn, onShare, onCopy, kicker = 'Your code' }: Props) {
  const { raised, hair, accent } = useDev2();
  return (
    <View style={[styles.card, { backgroundColor: raised, borderColor: hair.base }]}>
      <Kicker>{kicker}</Kicker>
      <DText s="code" selectable role="group" accessibilityLabel={[...code].join(' ')} style={styles.code}>
        {code}
      </DText>
      {expiresIn ? (
        <View style={[styles.pill, { backgroundColor: accent.wash }]}>
          <View style={[styles.dot, { backgroundColor: accent.base }]} />
          <DText s="chip" color={accent.text} tabular style={styles.rest}>
            {`Works for ${expiresIn} more`}
          </DText>
        </View>
      ) : null}
      <View style={styles.buttons}>
        {onShare && <Button label="Share" small onPress={onShare} style={styles.button} />}
        {onCopy && <Button label="Copy" variant="secondary" small onPress={onCopy} style={styles.button} />}
      </View>
    </View>
  );
}

/**
 * `rest` lets a long time wrap inside its pill, which is never wider than the card's content.
 */
const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: space.g14, padding: space.g18, borderWidth: 1, borderRadius: radius.lg },
  code: { fontSize: 26, lineHeight: 32, letterSpacing: 6, textAlign: 'center', maxWidth: '100%' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g6,
    maxWidth: '100%',
    paddingVertical: space.g5,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
  dot: { width: 6, height: 6, borderRadius: 3 },
  rest: { flexShrink: 1 },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: space.g10 },
  button: { flex: 1 },
});
