import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';

/** A line across. */
export function Rule({ dashed = false, style }: { dashed?: boolean; style?: StyleProp<ViewStyle> }) {
  const { c } = useTheme();
  if (!dashed) return <View style={[styles.line, { backgroundColor: c.rule }, style]} />;
  return (
    <View style={[styles.line, style]}>
      <View style={[styles.dashes, { borderColor: c['rule.strong'] }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { height: control.hairline, overflow: 'hidden' },
  // A phone dashes only borders that go all the way round, so this is a box of which the upper edge shows.
  dashes: { height: 4, borderWidth: control.hairline, borderStyle: 'dashed' },
});
