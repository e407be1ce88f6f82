import type { ViewStyle } from 'react-native';

/** Hides what stands out, and never scrolls to it, as a browser does for the keys' sake. */
export type Clipped = Pick<ViewStyle, 'overflow'>;
