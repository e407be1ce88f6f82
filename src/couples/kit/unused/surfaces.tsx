/*
 * Draws the grounds that a room's content stands on: cards, a list surface, tiles, icon squares
 * and the page itself. A common surface style gives the hairline edge and the round corners, and
 * washed picks the colours for the plain cards, the list and the tiles. The cards put the caller's
 * style last, so it wins over theirs. Gradients are absolutely placed layers that come before the
 * children, so the content is painted over them and keeps its own layout.
 */
import { type ReactNode, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import type { Palette } from '@/design/tokens/palette';
import { control, radius } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { blocksOf } from '@/ui/blocks';
import type { Icon } from '@/ui/icon';

type CardProps = { children?: ReactNode; style?: StyleProp<ViewStyle> };

/**
 * Ground and edge are picked by the same flag, so a tinted ground comes with the edge that belongs
 * to it.
 */
const washed = (c: Palette, wash: boolean) => ({
  backgroundColor: c[wash ? 'gold.wash' : 'bg.raised'],
  borderColor: c[wash ? 'gold.wash.rule' : 'rule'],
});

/** What matters most in the room, with light in its corner. */
export function HeroCard({ children, style }: CardProps) {
  const { c } = useTheme();
  // The fill finds its gradient by id, and on the web ids count for the whole document. With a
  // fixed id, a second card would point at the first card's gradient.
  const id = useId();
  // The circle's radius of 90 fits the glow's box of 180 by 180, and the gold has faded out at 70%
  // of it, 63 from the centre. With top at -60 and right at -40, that centre lies 30 below the
  // card's top and 50 in from its right edge; the card clips the rest.
  const glow = `radial-gradient(circle 90px at 50% 50%, ${alpha(c.gold, 0.3)}, ${alpha(c.gold, 0)} 70%)`;
  return (
    <View style={[styles.surface, styles.hero, { borderColor: alpha(c.gold, 0.35) }, style]}>
      <Svg width="100%" height="100%" aria-hidden style={[styles.ground]}>
        <Defs>
          <LinearGradient id={id} x1="20%" y1="0%" x2="80%" y2="100%">
            <Stop offset="0" stopColor={c['gold.wash']} />
            <Stop offset="0.55" stopColor={c['bg.raised']} />
            <Stop offset="1" stopColor={c['bg.page']} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
      <View style={[styles.glow, backgroundImage(glow)]} />
      {children}
    </View>
  );
}

/**
 * The wash changes only the colours; padding and gaps stay the same unless the caller's style,
 * which comes last, sets others.
 */
export function RoomCard({ children, style, wash = false }: CardProps & { wash?: boolean }) {
  const { c } = useTheme();
  return <View style={[styles.surface, styles.card, washed(c, wash), style]}>{children}</View>;
}

/** The same, tinted and with its contents further apart. */
export const WashCard = ({ style, ...card }: CardProps) => <RoomCard {...card} wash style={[styles.apart, style]} />;

/**
 * CardProps has no wash, so the type keeps this one to the plain colours.
 */
export const Card = (card: CardProps) => <RoomCard {...card} />;

/** Rows on one surface, with lines between them. */
export function ListCard({ children, style }: CardProps) {
  const { c } = useTheme();
  // A row draws its line above itself and the first one has none, so lines fall between rows and
  // not at the outer edges. The index counts what blocksOf hands back, not the children as they
  // were written. Clipping keeps the rows inside the round corners.
  return (
    <View style={[styles.surface, styles.clipped, washed(c, false), style]}>
      {blocksOf(children).map((row, i) => (
        <View key={row.key} style={i > 0 && [styles.line, { borderColor: c.rule }]}>
          {row}
        </View>
      ))}
    </View>
  );
}

type TileProps = {
  icon: Icon;
  title: string;
  detail?: string;
  /** Something in it waits for the user. */
  hot?: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
};

export function Tile({ icon: Glyph, title, detail, hot = false, onPress, accessibilityLabel }: TileProps) {
  const { c } = useTheme();
  // A hot tile changes as a whole: tinted ground, gold square, glyph in the page's colour and gold
  // detail. The spoken label is "Questions. Your turn" for a title with a detail, and the title
  // alone when the detail is missing or empty.
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? (detail ? `${title}. ${detail}` : title)}
      onPress={onPress}
      style={[styles.surface, styles.tile, washed(c, hot)]}
    >
      <View style={[styles.square, { backgroundColor: c[hot ? 'gold' : 'bg.sunken'] }]}>
        <Glyph size={17} color={c[hot ? 'bg.page' : 'gold']} />
      </View>
      <View style={styles.words}>
        <Text weight="600" numberOfLines={1}>
          {title}
        </Text>
        {detail ? (
          <Text variant="meta" numberOfLines={1} color={c[hot ? 'gold' : 'text.faint']} style={styles.detail}>
            {detail}
          </Text>
        ) : null}
      </View>
    </PressScale>
  );
}

/**
 * Two tiles of 47% take 94% of the width, and the gap of 10 fits in the remaining 6% once the grid
 * is about 167 wide. A third tile wraps, and a last one left alone grows over the whole row.
 */
export const TileGrid = ({ children }: { children: ReactNode }) => <View style={styles.grid}>{children}</View>;

type IconProps = { icon: Icon; solid?: boolean; danger?: boolean };

export function IconTile({ icon: Glyph, solid = false, danger = false }: IconProps) {
  const { c } = useTheme();
  // Solid is asked first, so an icon that is both solid and danger comes out gold, not rust.
  const look = solid
    ? { ground: c.gold, ink: c['bg.page'] }
    : danger
      ? { ground: alpha(c.rust, 0.12), ink: c.rust }
      : { ground: c['gold.wash'], ink: c.gold };
  return (
    <View style={[styles.square, { backgroundColor: look.ground }]}>
      <Glyph size={17} color={look.ink} />
    </View>
  );
}

/** A whole screen, with the accent's light from above. */
export function RoomPage({ children }: { children: ReactNode }) {
  const { c } = useTheme();
  // Fades from a fifth of the accent's strength at the top to nothing at 360 down, the height of
  // the layer that carries it. That layer takes no touches.
  const light = `linear-gradient(to bottom, ${alpha(c.gold, 0.2)}, ${alpha(c.gold, 0)})`;
  return (
    <View style={[styles.page, { backgroundColor: c['bg.page'] }]}>
      <View style={[styles.light, backgroundImage(light)]} />
      {children}
    </View>
  );
}

/**
 * Both Tile and IconTile use the 36 by 36 square, so a change to it shows in tiles and in list
 * rows alike.
 */
const styles = StyleSheet.create({
  surface: { borderWidth: control.hairline, borderRadius: radius.xl },
  clipped: { overflow: 'hidden' },
  hero: { overflow: 'hidden', padding: 18, gap: 6 },
  ground: { position: 'absolute', top: 0, left: 0 },
  glow: { position: 'absolute', top: -60, right: -40, width: 180, height: 180, pointerEvents: 'none' },
  card: { padding: 16, gap: 9 },
  apart: { gap: 11 },
  line: { borderTopWidth: control.hairline },
  tile: { flexBasis: '47%', flexGrow: 1, padding: 14, gap: 12 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  square: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.md },
  words: { gap: 2 },
  detail: { fontSize: 11.5 },
  page: { flex: 1 },
  light: { position: 'absolute', top: 0, left: 0, right: 0, height: 360, pointerEvents: 'none' },
});
