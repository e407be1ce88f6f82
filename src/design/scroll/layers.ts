import type { ViewStyle } from 'react-native';

/** What lies above what on a screen. */
export const LAYER = { header: 9, shield: 10, bar: 11 };

/** The order that a phone draws by is also an elevation, whose shadow nobody wants here. */
export function overLayer(zIndex: number): ViewStyle {
  return { zIndex, elevation: zIndex, shadowColor: 'transparent', shadowOpacity: 0 };
}

export function headerLayer(backgroundColor: string, zIndex = LAYER.header): ViewStyle {
  return { backgroundColor, ...overLayer(zIndex) };
}
