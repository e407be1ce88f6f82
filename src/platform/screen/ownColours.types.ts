import type { ViewStyle } from 'react-native';

/** For what is there to show a colour: it keeps its own where the system replaces all others. */
export type OwnColours = ViewStyle;
