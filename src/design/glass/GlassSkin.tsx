import { StyleSheet, View } from 'react-native';
import { rgba } from '@/design/tokens/dev2Shades';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { StillShader, useShaderState } from '@/platform/pictures/skia';
import { type Radii, fittingRadii } from './radii';
import { shaderColour } from './shaderColour';
import type { SkinLook } from './skinLook';
import { SKIN_SKSL } from './skinShader';
import { useLaidOut } from './useLaidOut';

type Props = { look: SkinLook; radii: Radii };

/** The surface of a piece of glass. It fills its parent and never moves. */
export function GlassSkin({ look, radii }: Props) {
  const { width, height, onLayout } = useLaidOut();
  const isLoading = useShaderState(SKIN_SKSL) === 'loading';
  const flat = <View style={[StyleSheet.absoluteFill, { backgroundColor: look.body }]} />;
  return (
    <View style={styles.layer} onLayout={onLayout} aria-hidden importantForAccessibility="no-hide-descendants">
      {width > 0 && height > 0 && !isLoading ? (
        <StillShader
          source={SKIN_SKSL}
          uniforms={skinUniforms(look, radii, width, height)}
          width={width}
          height={height}
          otherwise={flat}
        />
      ) : (
        <View style={[StyleSheet.absoluteFill, standIn(look, radii)]} />
      )}
    </View>
  );
}

/** About the same until the shader and the size are there. Glass that begins without light and edge blinks. */
function standIn(look: SkinLook, [topLeft, topRight, bottomRight, bottomLeft]: Radii) {
  const lit = (strength: number) => rgba(look.tint, strength);
  return {
    backgroundColor: look.body,
    ...backgroundImage(`linear-gradient(160deg, ${lit(look.tintTop)}, ${lit(look.tintBottom)})`),
    // The hairline outside: on a white page it is all that tells a card from its ground.
    boxShadow: `inset 0 0 0 0.6px ${look.line}, inset 0 1.6px 0 ${lit(look.edgeHigh / 2)}, inset 0 0 0 1.6px ${lit(look.edgeLow)}`,
    borderTopLeftRadius: topLeft,
    borderTopRightRadius: topRight,
    borderBottomRightRadius: bottomRight,
    borderBottomLeftRadius: bottomLeft,
  };
}

function skinUniforms(look: SkinLook, radii: Radii, width: number, height: number) {
  const [topLeft, topRight, bottomRight, bottomLeft] = fittingRadii(radii, width, height);
  const { body, tint, line, ...strengths } = look;
  return {
    ...strengths,
    size: [width, height],
    radii: [bottomRight, topRight, bottomLeft, topLeft],
    body: shaderColour(body),
    tint: shaderColour(tint),
    line: shaderColour(line),
  };
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
