/*
 * Puts a title and an optional second line on the left, and an optional status chip on the right.
 * The words take the room that the chip leaves, and the title is cut to one line.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

export type Caption = {
  title: string;
  /**
   * Null, undefined and an empty text all leave the line out, so no gap remains under the title.
   */
  sub?: string | null;
  /** How things stand, in a word or two. */
  chip?: { label: string; tone: 'accent' | 'muted' | 'success' | 'warning' };
};

/** What the hero above it shows. */
export function HeroCaption({ title, sub, chip }: Caption) {
  const palette = useDev2();
  // Accent is the one tone that holds several shades, so its text shade is picked by hand. The
  // other three names are keys of the palette itself: 'warning' reads `palette.warning`. Dot and
  // label share the result, and a tone added to the type needs a palette colour of the same name.
  const colour = chip && (chip.tone === 'accent' ? palette.accent.text : palette[chip.tone]);
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <DText s="row.strong" numberOfLines={1}>
          {title}
        </DText>
        {sub ? (
          <DText s="meta" color={palette.muted}>
            {sub}
          </DText>
        ) : null}
      </View>
      {chip && (
        <View style={[styles.chip, { backgroundColor: palette.fill }]}>
          <View style={[styles.dot, { backgroundColor: colour }]} />
          <DText s="meta" color={colour} tabular>
            {chip.label}
          </DText>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  words: { flex: 1, minWidth: 0 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g6,
    paddingVertical: space.g5,
    paddingHorizontal: space.g10,
    borderRadius: radius.pill,
  },
  dot: { width: 6, height: 6, borderRadius: 3 },
});
