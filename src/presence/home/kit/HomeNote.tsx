/*
 * Draws a bordered card with a kicker, a title and up to two pill buttons, and exports the pill as
 * well.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { PillButton } from '@/ui/parts/PillButton';

type Action = { label: string; onPress: () => void };
type Props = { kicker: string; title: string; action?: Action; second?: Action };

/** Something on the home tab that waits for the user. */
export function HomeNote({ kicker, title, action, second }: Props) {
  const { accent, onAccent, sunken, text } = useDev2();
  // The first action stands on the accent colour and the second on a sunken one, which ranks them.
  // With neither there is no row at all, so the card's gap leaves no empty strip below the words.
  return (
    <View aria-live="polite" style={[styles.card, { backgroundColor: accent.wash, borderColor: accent.rule }]}>
      <View style={styles.words}>
        <Kicker color={accent.text}>{kicker}</Kicker>
        <DText weight="500" tabular>
          {title}
        </DText>
      </View>
      {(action || second) && (
        <View style={styles.actions}>
          {action && <PillAction {...action} ground={accent.base} ink={onAccent} />}
          {second && <PillAction {...second} ground={sunken} ink={text} />}
        </View>
      )}
    </View>
  );
}

/**
 * What is left besides the two colours goes on to the button as it is, the spoken label included.
 */
type PillProps = Action & { ground: string; ink: string; accessibilityLabel?: string };

export function PillAction({ ground, ink, ...button }: PillProps) {
  const text = dev2Text('last', { weight: '600' });
  // The fill is set in the box, after the shared pill style, while the ink travels beside it in
  // the look.
  return <PillButton {...button} look={{ box: [styles.pill, { backgroundColor: ground }], text, ink, reach: 45 }} />;
}

const styles = StyleSheet.create({
  card: { gap: space.g12, padding: space.g16, borderWidth: 1, borderRadius: radius.lg },
  words: { gap: space.g4 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 },
  pill: { minHeight: 33, paddingVertical: space.g8, paddingHorizontal: space.g14 },
});
