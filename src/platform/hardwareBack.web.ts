import type { OnHardwareBack } from './hardwareBack.types';

const listeners: { hear: () => boolean }[] = [];

/**
 * The Escape key is a browser's back button for whatever lies over a page; open modals take it first. The browser's own
 * Back belongs to the router. A press that nobody keeps does nothing: Escape should not leave a screen.
 */
export const onHardwareBack: OnHardwareBack = (hear) => {
  const entry = { hear };
  if (listeners.length === 0) addEventListener('keyup', onKey);
  listeners.unshift(entry);
  return () => {
    const at = listeners.indexOf(entry);
    if (at >= 0) listeners.splice(at, 1);
    if (listeners.length === 0) removeEventListener('keyup', onKey);
  };
};

function onKey(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  if ([...listeners].some(({ hear }) => hear())) event.preventDefault();
}
