/*
 * Lays out labelled action buttons so that they wrap into rows of nearly equal length. The number
 * of actions and the system font scale decide the row count, the row count decides each button's
 * base width, and flex growth then fills what is left of the row.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { radius, space } from '@/design/tokens/dev2Scales';
import { edged } from '@/ui/dev2/buttonLook';
import type { Icon } from '@/ui/icon';
import { TileButton } from '@/ui/parts/TileButton';
import { useChatx, xs } from './chatx';
import { type GlyphName, XGlyph } from './XGlyph';

export type QuickAction = {
  key: string;
  label: string;
  glyph: GlyphName | Icon;
  onPress: () => void;
  disabled?: boolean;
};

/** The ways to reach somebody. Those whose words would not fit beside one another stand in even rows. */
export function QuickActions({ actions, ink: asked }: { actions: readonly QuickAction[]; ink?: string }) {
  const { p, dark } = useChatx();
  const { fontScale } = useWindowDimensions();
  // Up to four buttons share a row, or three once the font scale passes 1.1. Five actions at
  // normal size give ceil(5 / 4) = 2 rows.
  const rows = Math.ceil(actions.length / (fontScale > 1.1 ? 3 : 4));
  // Five actions in two rows make 3 to a row, so floor(33.3) - 5 = 28%. A fourth at 28% would
  // exceed the width, which forces the wrap after three.
  const flexBasis = `${Math.floor(100 / Math.ceil(actions.length / rows)) - 5}%` as const; // the rest is for the gaps
  const ink = asked ?? (dark ? p.accent.text : p.muted);
  const box = [styles.action, { flexBasis }, edged(p.raised, p.over(0.06))];
  const look = { box, text: { s: 'meta', numberOfLines: 1 }, dim: 0.45 } as const;
  return (
    <View style={styles.row}>
      {actions.map(({ key, glyph: Glyph, ...action }) => (
        <TileButton key={key} {...action} look={look}>
          {typeof Glyph === 'string' ? (
            <XGlyph name={Glyph} size={19} color={ink} />
          ) : (
            <Glyph size={19} strokeWidth={1.7} color={ink} />
          )}
        </TileButton>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8, marginTop: xs.section },
  action: {
    flexGrow: 1,
    flexShrink: 1,
    gap: space.g6,
    paddingVertical: space.g12,
    paddingHorizontal: space.g4,
    borderRadius: radius.md,
  },
});
