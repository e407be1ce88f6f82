import { StyleSheet } from 'react-native';
import { BLUR_METHOD, useBlurTarget } from '@/design/theme/BlurStage';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { BlurView } from '@/platform/pictures/blur';
import { GlassSkin } from './GlassSkin';
import type { Radii } from './radii';
import { type GlassBody, type SkinLook, skinLook } from './skinLook';

type Props = {
  radius?: number;
  /** Where the corners differ. */
  radii?: Radii;
  body?: GlassBody;
  /** From 0 to 100. */
  blur?: number;
  /** In place of the body's own colour. */
  colour?: string;
  look?: SkinLook;
};

/** Glass behind what its parent holds. The parent clips it to its own outline, for the blur is a rectangle. */
export function GlassBackdrop({ radius = 0, radii = [radius, radius, radius, radius], ...glass }: Props) {
  const { body, blur = 45, colour, look } = glass;
  const palette = useDev2();
  const target = useBlurTarget();
  return (
    <>
      {target && (
        <BlurView
          style={StyleSheet.absoluteFill}
          blurTarget={target}
          intensity={blur}
          tint={palette.theme === 'light' ? 'light' : 'dark'}
          blurMethod={BLUR_METHOD}
        />
      )}
      <GlassSkin look={look ?? skinLook(palette, body, target !== null, colour)} radii={radii} />
    </>
  );
}
