/*
 * Draws the tiles for choosing a game or a category, and works out how wide they must be to fill a
 * row. The caller asks useTileWidth for a width and passes it to each tile. Both tiles take their
 * ground from tileGround, so chosen and recommended ones look related, and both are disabled when
 * they get no `onPress`. Which one is chosen is kept by the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion/Press';
import { space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { useLargeText } from '../look/useLargeText';
import type { TriviaTheme } from '../look/triviaTheme';

/** The ground of what is chosen or recommended, and of what isn't. */
function tileGround({ soft, acc, w }: TriviaTheme, isLit: boolean, fill: number): ViewStyle {
  // Both cases set only colours. The border's width stays in the styles, so a tile doesn't change
  // size when it is chosen.
  if (!isLit) return { backgroundColor: w(fill), borderColor: w(0.1) };
  return { ...backgroundImage(`linear-gradient(160deg, ${soft}, ${w(0.04)})`), borderColor: acc };
}

/** How wide a tile is when so many of them fill a page's width; one fewer with large text. */
export function useTileWidth(columns: number, gap = 10): number {
  const { width } = useWindowDimensions();
  // Large text turns three columns into two and two into one, and one stays one, which keeps the
  // division below from dividing by 0.
  const fitting = useLargeText() ? Math.max(1, columns - 1) : columns;
  // With 352 between the gutters, three columns and gaps of 10, it is (352 - 20) / 3, rounded down
  // to 110. Rounding up would make the row too wide, and the last tile would wrap. `gap` has to
  // match the gap of the row the tiles stand in.
  return Math.floor((width - 2 * space.gutter - gap * (fitting - 1)) / fitting);
}

type GameCardProps = {
  /** A character. */
  glyph: string;
  title: string;
  line: string;
  /**
   * Changes only the look: it isn't told to screen readers, unlike `on` in CategoryTile.
   */
  lit?: boolean;
  onPress?: () => void;
  width: number;
  /** What is said in place of the words on it. */
  label?: string;
};

/** A game to choose. */
export function GameCard({ glyph, title, line, lit = false, onPress, width, label }: GameCardProps) {
  const t = useTrivia();
  const lines = useRoomyLine();
  return (
    <Press
      onPress={onPress}
      disabled={!onPress}
      accessibilityRole="button"
      accessibilityLabel={label ?? `${title}. ${line}`}
      style={[styles.game, { width }, tileGround(t, lit, 0.05)]}
    >
      <View style={[styles.gameGlyph, { backgroundColor: t.w(0.1) }]}>
        <GText size={16} lh={18} allowFontScaling={false} aria-hidden>
          {glyph}
        </GText>
      </View>
      <View style={styles.words}>
        <GText size={16} weight="600" numberOfLines={lines}>
          {title}
        </GText>
        <GText size={12} color={t.w(0.6)} numberOfLines={2 * lines}>
          {line}
        </GText>
      </View>
    </Press>
  );
}

type CategoryProps = {
  /** A character, or an icon. */
  glyph: ReactNode;
  label: string;
  on: boolean;
  onPress?: () => void;
  width: number;
};

/** One choice among several. */
export function CategoryTile({ glyph, label, on, onPress, width }: CategoryProps) {
  const t = useTrivia();
  const lines = useRoomyLine();
  // Colours the label and a character given as `glyph`. An icon is drawn as it comes, so the
  // caller has to colour it.
  const ink = on ? t.ink : t.w(0.85);
  // A light line inside the top edge and a soft shadow below, for the chosen tile only; on the
  // others `on && lift` is false, which a style list skips.
  const lift = { boxShadow: `inset 0px 1px 0px ${t.w(0.15)}, 0px 10px 24px ${rgba(t.shade, 0.25)}` };
  return (
    <Press
      onPress={onPress}
      disabled={!onPress}
      accessibilityRole="radio"
      accessibilityLabel={label}
      accessibilityState={{ selected: on, disabled: !onPress }}
      aria-checked={on}
      style={[styles.category, { width }, tileGround(t, on, 0.04), on && lift]}
    >
      <View aria-hidden style={[styles.categoryGlyph, { backgroundColor: t.w(0.1) }]}>
        {typeof glyph === 'string' ? (
          <GText size={14} lh={14} color={ink} allowFontScaling={false}>
            {glyph}
          </GText>
        ) : (
          glyph
        )}
      </View>
      <GText size={12.5} lh={15} weight="600" color={ink} numberOfLines={2 * lines}>
        {label}
      </GText>
    </Press>
  );
}

/**
 * `as const` keeps the words as literal types, which the styles that spread this need.
 */
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

const styles = StyleSheet.create({
  game: { minHeight: 120, justifyContent: 'space-between', gap: 12, padding: 16, borderWidth: 1, borderRadius: 22 },
  gameGlyph: { ...centred, width: 34, height: 34, borderRadius: 12 },
  words: { gap: 2 },
  category: { gap: 10, padding: 12, borderWidth: 1, borderRadius: 18 },
  categoryGlyph: { ...centred, width: 30, height: 30, borderRadius: 10 },
});
