import { useWindowDimensions } from 'react-native';

/** How many lines something may take that stands in one: larger text would be cut off there. */
export const useRoomyLine = (): number => (useWindowDimensions().fontScale > 1 ? 2 : 1);
