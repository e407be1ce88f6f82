import type { PressableProps } from 'react-native';

/**
 * For a pressable that opens something when a finger holds it. Whoever can't hold it has a named action of their screen
 * reader in place of that, or the Menu key and Shift+F10 of a keyboard. `label` says what it does.
 */
export type HeldMenu = (open: (() => void) | undefined, label?: string) => Omit<PressableProps, 'children' | 'style'>;
