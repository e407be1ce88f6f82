import type { MouseEvent } from 'react';
import type { PressableProps } from 'react-native';
import type { HeldMenu } from './heldMenu.types';

export const heldMenu: HeldMenu = (open) => {
  if (!open) return {};
  const props: object = {
    onLongPress: open,
    'aria-keyshortcuts': 'Shift+F10',
    onContextMenu(event: MouseEvent<HTMLElement, PointerEvent>) {
      if (event.defaultPrevented || !isByKeys(event.nativeEvent)) return;
      event.preventDefault();
      open();
    },
  };
  return props as PressableProps;
};

/** Whether a menu was asked for by keys: such an event names no button of a mouse. */
const isByKeys = ({ button, pointerType, ctrlKey }: PointerEvent) =>
  button < 0 || (button === 0 && pointerType !== 'touch' && !ctrlKey);
