import type { ViewStyle } from 'react-native';

/** Hides what stands out of a view. A browser doesn't scroll there either, as it would for the focus. */
export type Clipped = Pick<ViewStyle, 'overflow'>;
