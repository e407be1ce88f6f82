/*
 * Draws a dashed tile with a plus in a disc over a label, pressable as one button. Its colours
 * come from the Dev2 palette at render.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = { label: string; onPress: () => void };

/** A place for one more. */
export function AddTile({ label, onPress }: Props) {
  const { accent, raised2 } = useDev2();
  // The disc is hidden from screen readers, so the button is named by its label and not by "+".
  // The plus doesn't grow with the phone's text size, because the disc around it is fixed at 34.
  return (
    <Press
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.tile, { borderColor: accent.rule, backgroundColor: raised2 }]}
    >
      <View aria-hidden style={[styles.disc, { backgroundColor: accent.wash }]}>
        <DText s="section" color={accent.text} allowFontScaling={false}>
          +
        </DText>
      </View>
      <DText s="micro" color={accent.text} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    gap: space.g8,
    padding: space.g14,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.card,
  },
  disc: { width: 34, height: 34, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
  label: { textAlign: 'center' },
});
