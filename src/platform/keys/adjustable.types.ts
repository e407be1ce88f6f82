import type { ViewProps } from 'react-native';

/**
 * Makes a view one element whose value goes up and down, for those who can't press the two buttons that change it. The
 * view lies behind the buttons, not around them: nothing inside such an element can be reached. `step` is called with 1
 * for up and -1 for down.
 */
export type Adjustable = (
  step: (direction: 1 | -1) => void,
  row?: (direction: 1 | -1) => void,
) => {
  view: ViewProps;
  /** For the buttons, which are hidden from screen readers. */
  button: Pick<ViewProps, 'aria-hidden' | 'tabIndex'>;
};
