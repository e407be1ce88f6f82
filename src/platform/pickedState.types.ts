import type { AccessibilityProps } from 'react-native';

/** What a button among others says of being the picked one. */
export type PickedState = (isPicked: boolean) => AccessibilityProps;
