/*
 * Turns the name of a kind into a glyph, either bare through `kindGlyph` or centred on a tinted
 * tile through `KindTile`. The tile calls the same function, so a kind looks alike in both.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { IconCalendar, IconGift, IconPin, IconScreen, IconSpark, IconTarget } from '@/ui/classic/icons';
import type { Icon } from '@/ui/icon';
import { accentInk } from '../couplesInk';
import { memoryTile } from './sizes';

/**
 * Keyed by plain strings, so a kind that isn't listed here still compiles and has to be caught on
 * lookup.
 */
const icons = new Map<string, Icon>([
  ['date', IconCalendar],
  ['goal', IconTarget],
  ['place', IconPin],
  ['watch', IconScreen],
  ['gift', IconGift],
]);

/** What stands for a kind of plan or memory, known or not. */
export function kindGlyph(kind: string, colour: string, size: number) {
  // A kind without an entry, even an empty string, gets the spark instead of failing.
  const Glyph = icons.get(kind) ?? IconSpark;
  return <Glyph size={size} strokeWidth={1.7} color={colour} />;
}

/**
 * Without a `label` the tile isn't exposed as an image, which suits a place where the text beside
 * it already says enough.
 */
type TileProps = { kind: string; style?: StyleProp<ViewStyle>; label?: string };

/** Stands where something has no picture, in the size that its style says. */
export function KindTile({ kind, style, label }: TileProps) {
  const p = useDev2();
  return (
    <View
      accessible={label !== undefined}
      accessibilityRole={label === undefined ? undefined : 'image'}
      accessibilityLabel={label}
      style={[styles.tile, { backgroundColor: p.chip }, style]}
    >
      {kindGlyph(kind, accentInk(p), memoryTile.glyph)}
    </View>
  );
}

/**
 * No width or height here: a caller that passes neither gets a tile only as large as its glyph.
 */
const styles = StyleSheet.create({ tile: { alignItems: 'center', justifyContent: 'center' } });
