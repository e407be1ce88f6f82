/*
 * Draws a count in a pill of fixed height that grows wider with its text. 99 is still shown
 * exactly and 100 becomes 99+. Zero is drawn like other numbers, so the caller decides whether a
 * badge appears at all.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { Text } from '@/design/type/Text';

/** A small count. */
export function Badge({ count, quiet = false }: { count: number; quiet?: boolean }) {
  const { c } = useTheme();
  return (
    <View style={[styles.pill, { backgroundColor: quiet ? alpha(c['text.primary'], 0.14) : c.gold }]}>
      <Text
        variant="micro"
        weight="600"
        tabular
        color={quiet ? c['text.primary'] : c['bg.page']}
        maxFontSizeMultiplier={1.2} // the pill doesn't grow
      >
        {count > 99 ? '99+' : count}
      </Text>
    </View>
  );
}

/**
 * The radius is half the height, so at its least width the pill is a circle.
 */
const styles = StyleSheet.create({
  pill: {
    minWidth: 20,
    height: 20,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
  },
});
