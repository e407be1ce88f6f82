import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { GlassBackdrop } from './GlassBackdrop';
import { type GlassBody, type Radii, type SkinLook, glassDrop, skinLook } from './skinLook';

type Props = {
  radius?: number;
  /** Where the corners differ. */
  radii?: Radii;
  body?: GlassBody;
  /** Whether it drops a shadow. */
  drop?: boolean;
  /** How much of the stage behind it is blurred, from 0 to 100. */
  blur?: number;
  look?: SkinLook;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A piece of glass with something on it. */
export function Glass({ radius = 0, radii = [radius, radius, radius, radius], body, drop, blur, ...rest }: Props) {
  const { look, style, children } = rest;
  const palette = useDev2();
  const [topLeft, topRight, bottomRight, bottomLeft] = radii;
  const outline = {
    borderTopLeftRadius: topLeft,
    borderTopRightRadius: topRight,
    borderBottomRightRadius: bottomRight,
    borderBottomLeftRadius: bottomLeft,
    overflow: 'hidden',
    boxShadow: drop ? glassDrop(palette) : undefined,
  } as const;
  return (
    <View style={[outline, style]}>
      <GlassBackdrop radii={radii} blur={blur} look={look ?? skinLook(palette, body)} />
      {children}
    </View>
  );
}
