/*
 * Draws a day's label in a centred pill. The label comes ready to show, so all that is decided
 * here is colour: the fill from the palette, and a fainter ink on the dark theme than on others.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = { label: string };

/** Stands over the first message of a day. */
export function ThreadDay({ label }: Props) {
  const p = useDev2();
  return (
    <View style={[styles.pill, { backgroundColor: p.dayPill }]}>
      <DText s="time" upper color={p.theme === 'dark' ? p.faint : p.muted} style={styles.label}>
        {label}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    paddingVertical: space.g4,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
  label: { letterSpacing: 1.2 },
});
