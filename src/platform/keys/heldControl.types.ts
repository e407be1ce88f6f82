import type { ViewProps } from 'react-native';

/**
 * For a control that acts while a finger holds it. Those who can't hold it, with a screen reader or a keyboard, press it
 * once in place of that. `label` says what that does.
 */
export type HeldControl = (label: string, onPress: () => void) => ViewProps;
