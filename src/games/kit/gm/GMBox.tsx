/*
 * Lays its children out in a `View` whose spacing and flex styles come from short props.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';

type Props = {
  /** At the sides. */
  px?: number;
  /** Above and below, or only one of them. */
  py?: number;
  pt?: number;
  pb?: number;
  mt?: number;
  gap?: number;
  /** Takes the room that is left. */
  flex?: boolean;
  row?: boolean;
  wrap?: boolean;
  center?: boolean;
  children?: ReactNode;
};

export function GMBox({ px, py, pt, pb, mt, gap, flex, row, wrap, center, children }: Props) {
  // Spreading `false` or `undefined` adds no key, so a switch that is off leaves the default
  // alone. One side wins over both: `py` 10 with `pt` 4 gives 4 above and 10 below.
  const box = {
    paddingHorizontal: px,
    paddingVertical: py,
    paddingTop: pt,
    paddingBottom: pb,
    marginTop: mt,
    gap,
    ...(flex && ({ flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 } as const)),
    ...(row && ({ flexDirection: 'row' } as const)),
    ...(wrap && ({ flexWrap: 'wrap' } as const)),
    ...(center && ({ alignItems: 'center', justifyContent: 'center' } as const)),
  };
  return <View style={box}>{children}</View>;
}
