/*
 * Draws a striped box with an optional small label in its top left corner. The stripes are a tiled
 * gradient over a plain colour, both from the current palette, and the label is cut off where it
 * runs out of the box.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { STRIPE_TILE, radius as radii, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = { label?: string; radius?: number; style?: StyleProp<ViewStyle> };

/** Stands where a picture is missing, in the size that its style says. */
export function Stripes({ label, radius = radii.md, style }: Props) {
  const palette = useDev2();
  // This comes before the caller's `style` in the list below, so a radius or background given
  // there wins over `radius` and the palette.
  const ground = { borderRadius: radius, backgroundColor: palette.stripes[0] };
  return (
    <View style={[styles.box, ground, backgroundImage(gradient.stripes(palette), STRIPE_TILE), style]}>
      {label ? (
        <DText s="time" color={palette.fainter} style={styles.label}>
          {label}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  label: { position: 'absolute', top: space.g10, left: space.g10, fontSize: 8.5 },
});
