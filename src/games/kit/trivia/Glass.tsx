import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Glass as PlainGlass } from '@/design/glass/Glass';
import { GlassPane } from '@/design/glass/GlassPane';
import { glassLook } from '@/design/glass/groundColours';
import { useHasGround } from '@/design/glass/groundContext';
import { rgba } from '@/design/tokens/dev2Shades';
import { useTrivia } from '../look/gameLook';

type Props = {
  /** How strong the tint is at the top, in the dark look. */
  top?: number;
  /** Whether it drops a shadow. */
  drop?: boolean;
  radius?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A card of frosted glass. */
export function Glass({ top = 0.1, drop = false, radius = 24, style, children }: Props) {
  const { light, shade } = useTrivia();
  if (!useHasGround()) {
    return (
      <PlainGlass radius={radius} drop={drop} style={style}>
        {children}
      </PlainGlass>
    );
  }
  const shadow = drop ? `0px 20px 40px ${rgba(shade, 0.25)}` : undefined;
  return (
    <GlassPane look={glassLook(light, top)} radius={radius} drop={shadow} style={style}>
      {children}
    </GlassPane>
  );
}
