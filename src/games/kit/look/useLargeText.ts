import { useWindowDimensions } from 'react-native';

/** Whether the phone's text is so large that what stands side by side needs another order. */
export const useLargeText = (): boolean => useWindowDimensions().fontScale > 1.2;
