import type { ReactNode } from 'react';
import Animated from 'react-native-reanimated';
import { useSelectPop } from '@/design/motion/pops';
import { lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

const thick = { strokeWidth: 2.6 };

export const XMark = lineIcon(shapes.cross, thick);
export const OMark = lineIcon('M5 12a7 7 0 1 1 14 0a7 7 0 1 1-14 0z', thick);

/** Pops when a mark is set. What stood there when the board came up stays still. */
export function MarkPop({ on, children }: { on: boolean; children: ReactNode }) {
  return <Animated.View style={useSelectPop(on)}>{children}</Animated.View>;
}
