/*
 * Paints the backdrop of a settings page: a flat ground, gradient light over it and two soft discs
 * on top. The colours follow the palette and its theme, and the gradients are built as CSS strings
 * that `backgroundImage` turns into styles. It fills its parent, takes no touches and is hidden
 * from screen readers.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { DEV2_YOU } from './dev2You';

type Props = {
  /** Without the light that falls in at the edges of a dark page. A light page keeps its own. */
  plain?: boolean;
};

/** The ground of the settings pages. */
export function SettingsAmbient({ plain = false }: Props) {
  const palette = useDev2();
  const isDark = palette.theme === 'dark';
  const ground = isDark ? palette.page : DEV2_YOU.lightPage;
  // `plain` drops the auras only on a dark page; the discs are drawn in either case.
  return (
    <View
      aria-hidden
      style={[
        styles.ground,
        { backgroundColor: ground },
        !(plain && isDark) && backgroundImage(auras(palette, ground)),
      ]}
    >
      <View style={[styles.deepDisc, backgroundImage(disc(palette.deepA, isDark ? 0.42 : 0.15))]} />
      <View style={[styles.violetDisc, backgroundImage(disc(palette.violetA, 0.2))]} />
    </View>
  );
}

function auras({ theme, accentA, deepA, violetA }: Dev2Palette, ground: string): string {
  const clear = `${alpha(ground, 0)} 60%`;
  if (theme === 'light') return `radial-gradient(110% 50% at 85% 0%, ${accentA(0.14)}, ${clear})`;
  return [
    `radial-gradient(110% 60% at 85% 0%, ${deepA(0.5)}, ${clear})`,
    `radial-gradient(80% 50% at 0% 25%, ${violetA(0.2)}, ${clear})`,
  ].join(', ');
}

/**
 * The radius is half the box: 430 wide gives 215, and the colour is gone at 65% of that, about 140
 * from the centre.
 */
const disc = (colour: (a: number) => string, a: number) =>
  `radial-gradient(circle closest-side at 50% 50%, ${colour(a)}, ${colour(0)} 65%)`;

const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  deepDisc: { position: 'absolute', left: -90, top: -130, width: 430, height: 430 },
  violetDisc: { position: 'absolute', right: -150, top: 330, width: 380, height: 380 },
});
