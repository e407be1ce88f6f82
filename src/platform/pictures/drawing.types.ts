import type { View } from 'react-native';

/** Calls back once the screen in the view has been drawn, or at some time after. Answers how to call it off. */
export type AfterDrawing = (view: View | null, run: () => void) => () => void;
