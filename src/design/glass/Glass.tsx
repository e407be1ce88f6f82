import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { GlassBackdrop } from './GlassBackdrop';
import { PaneLayer } from './GlassPane';
import { glassLook } from './groundColours';
import { useHasGround } from './groundContext';
import type { Radii } from './radii';
import { type GlassBody, type SkinLook, glassDrop, skinLook } from './skinLook';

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

/** A piece of glass with something on it. Whatever the glass is made of, its children keep their place in the tree. */
export function Glass({ radius = 0, radii = [radius, radius, radius, radius], body, drop, blur, ...rest }: Props) {
  const { look, style, children } = rest;
  const palette = useDev2();
  const skin = look ?? skinLook(palette, body);
  const [topLeft, topRight, bottomRight, bottomLeft] = radii;
  const isPane = useHasGround() && body !== 'sheet' && radii.every((corner) => corner === topLeft);
  const outline = {
    borderTopLeftRadius: topLeft,
    borderTopRightRadius: topRight,
    borderBottomRightRadius: bottomRight,
    borderBottomLeftRadius: bottomLeft,
    boxShadow: drop ? glassDrop(palette) : undefined,
    overflow: isPane ? undefined : 'hidden', // the blur is a rectangle
  } as const;
  return (
    <View style={[outline, style]}>
      {isPane ? (
        <PaneLayer look={glassLook(palette.theme === 'light', skin.tintTop)} radius={topLeft} />
      ) : (
        <GlassBackdrop radii={radii} blur={blur} look={skin} />
      )}
      {children}
    </View>
  );
}
