/*
 * Gives the shared `Row` an underlined title in the accent colour and the role of a link, so a
 * screen reader announces it as one.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { Row } from '../../parts/Row';

type Props = { label: string; onPress: () => void };

/** A row that leads out of the app's own pages. */
export function LinkRow({ label, onPress }: Props) {
  const { accent } = useDev2();
  // The colour is added here since it depends on the palette.
  const look = { box: styles.row, title: [dev2Text('body.sm'), styles.label, { color: accent.text }] };
  return <Row look={look} accessibilityRole="link" title={label} onPress={onPress} />;
}

const styles = StyleSheet.create({
  row: { paddingVertical: 14, paddingHorizontal: 16 },
  label: { textDecorationLine: 'underline' },
});
