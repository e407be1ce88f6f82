/*
 * Draws a row of equally wide tabs, one for each group it is given, and hands the key of the
 * pressed one to its owner. The picture comes from a fixed table by the group's key, and a key
 * that isn't in the table gets the recent icon. It keeps no state of its own.
 */
import { StyleSheet, Text, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { EXPRESSION } from '../expressionSizes';
import type { EmojiGroup } from './emojiNames';
import { IconRecent } from './icons';

/** What stands for a group. The recent ones have an icon. */
const glyphs = new Map([
  ['smileys', '😀'],
  ['people', '👋'],
  ['nature', '🌿'],
  ['food', '🍲'],
  ['travel', '🏠'],
  ['activities', '⚽'],
  ['objects', '💡'],
  ['symbols', '❤️'],
  ['flags', '🏳️'],
]);

type Props = { groups: readonly EmojiGroup[]; onPick: (key: string) => void };

/** Leads to each group. */
export function GroupBar({ groups, onPick }: Props) {
  const { c } = useTheme();
  return (
    <View accessibilityRole="tablist" style={styles.bar}>
      {groups.map(({ key, label }) => (
        <PressScale
          key={key}
          accessibilityRole="tab"
          accessibilityLabel={label}
          onPress={() => onPick(key)}
          style={styles.tab}
        >
          {glyphs.has(key) ? (
            <Text allowFontScaling={false} style={[styles.glyph, { color: c['text.primary'] }]}>
              {glyphs.get(key)}
            </Text>
          ) : (
            <IconRecent color={c['text.muted']} />
          )}
        </PressScale>
      ))}
    </View>
  );
}

/**
 * The bar has a fixed height, so the glyphs are kept from growing with the user's font setting and
 * take a share of the grid's glyph size.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', height: control.touchMin },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  glyph: { fontSize: 0.68 * EXPRESSION.emojiGlyph },
});
