import type { View } from 'react-native';

/** What shows the app's mark, moving, before the app can draw. */
export type LaunchPicture = {
  isThere: boolean;
  /** For how many ms it has moved. */
  age(): number;
  /** Puts it into a view that is to fade with it. */
  moveTo(view: View | null): void;
  remove(): void;
};
