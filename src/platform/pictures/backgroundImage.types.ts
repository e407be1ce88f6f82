import type { ViewStyle } from 'react-native';

/** The style that draws CSS gradients behind a view, whole or repeated on squares of this side. */
export type BackgroundImage = (gradients: string, tile?: number) => ViewStyle;
