import { useWindowDimensions } from 'react-native';

/** Whether a phone has little room for its letters, as a small one has, or any with large text. */
export function useIsNarrow(): boolean {
  const { width, fontScale } = useWindowDimensions();
  return width / fontScale < 340;
}
