/*
 * Builds the props that open something on a long press or through a named screen reader action.
 */
import type { HeldMenu } from './heldMenu.types';

/**
 * Without open there are no props, so no action is offered that would do nothing.
 */
export const heldMenu: HeldMenu = (open, label = 'Options') =>
  open
    ? {
        onLongPress: open,
        accessibilityActions: [{ name: 'longpress', label }],
        onAccessibilityAction: ({ nativeEvent }) => nativeEvent.actionName === 'longpress' && open(),
      }
    : {};
