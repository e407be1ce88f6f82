import type { ReactNode } from 'react';
import { View } from 'react-native';

type Props = {
  gap?: number;
  top?: number;
  bottom?: number;
  /** Stands at the bottom of its column. */
  foot?: boolean;
  children: ReactNode;
};

/** The blocks of a game's page, one below the other. */
export function GStack({ gap = 0, top, bottom, foot = false, children }: Props) {
  const place = foot ? ({ marginTop: 'auto', paddingTop: 22 } as const) : { marginTop: top };
  return <View style={[{ gap, marginBottom: bottom }, place]}>{children}</View>;
}
