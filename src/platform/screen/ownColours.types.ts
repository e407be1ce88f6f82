import type { ViewStyle } from 'react-native';

/** For what is there to show a colour, such as a swatch: it keeps that one where the system replaces all others. */
export type OwnColours = ViewStyle;

/** The same for what is drawn in shades of its ground, which it then brings along. */
export type OnOwnGround = (ground: string) => ViewStyle;
