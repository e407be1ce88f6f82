import type { MouseEvent } from 'react';
import type { ViewProps } from 'react-native';
import type { HeldControl } from './heldControl.types';

/** The browser neither scrolls with a finger that holds this, nor selects or offers anything. */
const style = { touchAction: 'none', userSelect: 'none' };

export const heldControl: HeldControl = (_label, onPress) =>
  ({
    accessibilityRole: 'button',
    style,
    onClick: ({ detail }: MouseEvent) => detail === 0 && onPress(), // a finger or a mouse counts its clicks from 1
    onContextMenu: (event: MouseEvent) => event.preventDefault(),
  }) as ViewProps;
