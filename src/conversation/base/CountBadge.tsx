/*
 * Draws a count in a small gold pill, or nothing when `badgeText` gives no text for it. The pill
 * is one element to a screen reader, which reads the label in place of the bare number.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { badgeText } from '@/rooms/unread/badges';
import { unreadLabel } from '@/ui/unreadLabels';

type Props = {
  count: number;
  small?: boolean;
  /** What is read out, where it counts something else than unread messages. */
  label?: string;
  /**
   * Comes last in the list of styles, so it wins over the pill's own.
   */
  style?: StyleProp<ViewStyle>;
};

/** A small count; nothing where there is nothing to count. */
export function CountBadge({ count, small = false, label = unreadLabel(count), style }: Props) {
  const { c } = useTheme();
  const text = badgeText(count);
  if (!text) return null;
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={label}
      style={[styles.pill, small && styles.small, { backgroundColor: c.gold }, style]}
    >
      <Text
        variant="micro"
        weight="600"
        tabular
        color={c['bg.page']}
        maxFontSizeMultiplier={1.2}
        style={small ? styles.smallText : styles.text}
      >
        {text}
      </Text>
    </View>
  );
}

/**
 * `minWidth` equals the height, so a narrow count sits in a circle and a longer one widens it.
 * Text grows by 1.2 at most: line heights of 15 and 13 become 18 and 15.6, which still fit into 19
 * and 16.
 */
const styles = StyleSheet.create({
  pill: {
    height: 19,
    minWidth: 19,
    paddingHorizontal: 6,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  small: { height: 16, minWidth: 16, paddingHorizontal: 4 },
  text: { lineHeight: 15 },
  smallText: { fontSize: 9.5, lineHeight: 13 },
});
