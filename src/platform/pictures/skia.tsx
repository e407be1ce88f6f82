import { StyleSheet } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import type { MovingShaderProps, ShaderState, StillShaderProps, Uniforms } from './skia.types';

/** Loaded with the first shader, so that screens without one start sooner. */
const library = (): typeof import('@shopify/react-native-skia') => require('@shopify/react-native-skia');

type Effect = ReturnType<ReturnType<typeof library>['Skia']['RuntimeEffect']['Make']>;

const effects = new Map<string, Effect>();

function effectOf(source: string): Effect {
  const known = effects.get(source);
  if (known !== undefined) return known;
  let effect: Effect = null;
  try {
    effect = library().Skia.RuntimeEffect.Make(source);
  } catch {
    // The phone's engine throws for a shader that it can't compile; what it belongs to has another look for that.
  }
  effects.set(source, effect);
  return effect;
}

export function useShaderState(source: string): ShaderState {
  return effectOf(source) ? 'ready' : 'absent';
}

/** A picture that only changes with its uniforms. */
export function StillShader({ width, height, ...rest }: StillShaderProps) {
  return <Drawn {...rest} style={{ position: 'absolute', left: 0, top: 0, width, height }} />;
}

/** A picture that follows its uniforms without the script thread. */
export function MovingShader(props: MovingShaderProps) {
  return <Drawn {...props} style={StyleSheet.absoluteFill} />;
}

type DrawnProps = Omit<MovingShaderProps, 'uniforms'> & { uniforms: Uniforms | SharedValue<Uniforms>; style: object };

function Drawn({ source, uniforms, otherwise, style }: DrawnProps) {
  const effect = effectOf(source);
  if (!effect) return otherwise;
  const { Canvas, Fill, Shader } = library();
  return (
    <Canvas style={style} pointerEvents="none">
      <Fill>
        <Shader source={effect} uniforms={uniforms} />
      </Fill>
    </Canvas>
  );
}
