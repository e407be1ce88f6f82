import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';

type Props = { label: string; onPress: () => void };

/** A row that leads out of the app's own pages. */
export function LinkRow({ label, onPress }: Props) {
  const { accent } = useDev2();
  return (
    <Press onPress={onPress} accessibilityRole="link" accessibilityLabel={label} style={styles.row}>
      <DText s="body.sm" color={accent.text} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: 14, paddingHorizontal: 16 },
  label: { textDecorationLine: 'underline' },
});
