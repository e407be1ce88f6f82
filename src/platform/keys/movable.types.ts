import type { ViewProps } from 'react-native';

/** Lets those who can't drag a view move it in steps. `move` gets -1, 0 or 1 for each way. */
export type Movable = (move: (right: number, down: number) => void) => ViewProps;
