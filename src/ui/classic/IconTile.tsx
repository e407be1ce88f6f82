/*
 * Draws two decorative marks, an icon on a rounded square and a tick in a circle, both hidden from
 * screen readers, so the text beside them has to carry the meaning. The square takes its colours
 * from a table by tone, which is read with the current palette at each render.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import type { Palette } from '@/design/tokens/palette';
import { control } from '@/design/tokens/sizes';
import type { Icon } from '../icon';
import { DrawnTick } from './Tick';

type Tone = 'plain' | 'wash' | 'danger' | 'fill';

/** An icon on a tinted square. */
export function IconTile({ icon: Icon, size = 34, tone = 'plain' }: { icon: Icon; size?: number; tone?: Tone }) {
  const { ground, ink } = looks[tone](useTheme().c);
  // The corner and the icon scale with the side: at 34 the radius is 10.88, rounded to 11, and the
  // icon is 17.
  const square = { width: size, height: size, borderRadius: Math.round(size * 0.32), backgroundColor: ground };
  return (
    <View aria-hidden style={[styles.middle, square]}>
      <Icon size={Math.round(size / 2)} color={ink} />
    </View>
  );
}

/**
 * Functions rather than plain colours, since the palette is known only while rendering and changes
 * with the theme.
 */
const looks: Record<Tone, (c: Palette) => { ground: string; ink: string }> = {
  plain: (c) => ({ ground: alpha(c['text.primary'], 0.08), ink: c['text.primary'] }),
  wash: (c) => ({ ground: c['gold.wash'], ink: c['gold.text'] }),
  danger: (c) => ({ ground: alpha(c.rust, 0.12), ink: c.rust }),
  fill: (c) => ({ ground: c.gold, ink: c['bg.page'] }),
};

/** Shows that something has been sent. */
export function SentMark() {
  const { c } = useTheme();
  return (
    <View
      aria-hidden
      style={[styles.middle, styles.sent, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}
    >
      <DrawnTick size={34} strokeWidth={2} color={c['gold.text']} />
    </View>
  );
}

/**
 * The radius of 38 is half of the side of 76, which makes the mark a circle; change them together.
 */
const styles = StyleSheet.create({
  middle: { alignItems: 'center', justifyContent: 'center' },
  sent: { width: 76, height: 76, borderWidth: control.hairline, borderRadius: 38 },
});
