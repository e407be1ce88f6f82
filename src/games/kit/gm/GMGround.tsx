/*
 * Puts a screen's children on the moving ground, in colours worked out from the game look and the
 * theme, both read by hooks, so callers pass no colours.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { gmGround } from '@/design/glass/groundColours';
import { MovingGround } from '@/design/glass/MovingGround';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useGM } from '../look/gameLook';

type Props = { style?: StyleProp<ViewStyle>; children?: ReactNode };

/** What a whole game screen stands on. */
export function GMGround({ style, children }: Props) {
  return (
    <MovingGround colours={gmGround(useGM(), useDev2())} style={style}>
      {children}
    </MovingGround>
  );
}
