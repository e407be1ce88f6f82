import { type ReactNode, useEffect, useState } from 'react';
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native';

const SETTLE_MS = 500;

/**
 * Takes no press at first: a call comes up under the finger of somebody who types or has just pressed something else,
 * and would be answered, declined or ended by it.
 */
export function Settling({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const [isSettled, settle] = useState(false);
  useEffect(() => {
    Keyboard.dismiss();
    const timer = setTimeout(() => settle(true), SETTLE_MS);
    return () => clearTimeout(timer);
  }, []);
  return <View style={[style, { pointerEvents: isSettled ? 'auto' : 'none' }]}>{children}</View>;
}
