import { StyleSheet, View } from 'react-native';
import { StillShader } from '@/platform/skia';
import { type Radii, fittingRadii } from './radii';
import { shaderColour } from './shaderColour';
import type { SkinLook } from './skinLook';
import { SKIN_SKSL } from './skinShader';
import { useLaidOut } from './useLaidOut';

type Props = { look: SkinLook; radii: Radii };

/** The surface of a piece of glass. It fills its parent and never moves. */
export function GlassSkin({ look, radii }: Props) {
  const { width, height, onLayout } = useLaidOut();
  const flat = <View style={[StyleSheet.absoluteFill, { backgroundColor: look.body }]} />;
  return (
    <View style={styles.layer} onLayout={onLayout} aria-hidden importantForAccessibility="no-hide-descendants">
      {width > 0 && height > 0 ? (
        <StillShader
          source={SKIN_SKSL}
          uniforms={skinUniforms(look, radii, width, height)}
          width={width}
          height={height}
          otherwise={flat}
        />
      ) : (
        flat
      )}
    </View>
  );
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
