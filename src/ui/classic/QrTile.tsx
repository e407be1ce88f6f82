import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius, space } from '@/design/tokens/sizes';
import { QrCode } from '../parts/QrCode';

type Props = {
  value: string;
  /** The code's side, without the margin around it. */
  size?: number;
  /** Says what the code holds. */
  label: string;
};

/** A code for another phone to scan: dark on white in both themes, or cameras would miss it. */
export function QrTile({ value, size = 172, label }: Props) {
  const { c } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.tile, { backgroundColor: c['ink.on'] }]}
    >
      <QrCode value={value} size={size} color={c.ink} />
    </View>
  );
}

const styles = StyleSheet.create({ tile: { alignSelf: 'center', padding: space[5], borderRadius: radius.md } });
