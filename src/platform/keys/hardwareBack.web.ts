import type { OnHardwareBack, OnUnkeptBack } from './hardwareBack.types';

const listeners: { hear: () => boolean }[] = [];

/** The Escape key is a browser's back button; open modals take it first. The browser's own Back belongs to the router. */
export const onHardwareBack: OnHardwareBack = (hear) => listen(hear, 0);

/** Somebody who is typing leaves the field first, as a phone hides its keyboard first. */
export const onUnkeptBack: OnUnkeptBack = (goBack) =>
  listen(() => {
    if (!leaveField()) goBack();
    return true;
  }, listeners.length);

function listen(hear: () => boolean, place: number) {
  const entry = { hear };
  if (listeners.length === 0) addEventListener('keyup', onKey);
  listeners.splice(place, 0, entry);
  return () => {
    const at = listeners.indexOf(entry);
    if (at >= 0) listeners.splice(at, 1);
    if (listeners.length === 0) removeEventListener('keyup', onKey);
  };
}

function onKey(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  if ([...listeners].some(({ hear }) => hear())) event.preventDefault();
}

function leaveField(): boolean {
  const field = document.activeElement;
  if (!(field instanceof HTMLElement && field.matches('input, textarea, [contenteditable]'))) return false;
  field.blur();
  return true;
}
