import { useWindowDimensions } from 'react-native';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';

/** A screen with less height than this, in dp, has no room for a keyboard and a whole page of a game. */
const ROOMY = 800;

/** Whether a keyboard leaves room for little more than what is being written. */
export function useCramped(): boolean {
  const isTyping = useKeyboardShown();
  const { height, fontScale } = useWindowDimensions();
  return isTyping && height < ROOMY * fontScale;
}
