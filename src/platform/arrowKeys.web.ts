import { type KeyboardEvent, type RefObject, useEffect, useRef } from 'react';
import type { View, ViewProps } from 'react-native';
import type { UseArrowKeys } from './arrowKeys.types';

const STOPS = 'a[href], button, [tabindex="0"]';

export const useArrowKeys: UseArrowKeys = () => {
  const list = useRef<HTMLElement>(null);
  useEffect(() => {
    const onTab = ({ key }: { key: string }) => void (key === 'Tab' && list.current && leaveOneStop(list.current));
    document.addEventListener('keydown', onTab, { capture: true }); // text fields keep their keys to themselves
    return () => document.removeEventListener('keydown', onTab, { capture: true });
  }, []);
  return { ref: list as RefObject<never> as RefObject<View>, onKeyDownCapture: walk } as ViewProps;
};

/**
 * In the order in which they stand, for a list draws new rows with the views of old ones. By their lower edges what
 * stands within or beside a message comes before it, and what hangs on it after.
 */
function stopsIn(list: HTMLElement) {
  const stops = [...list.querySelectorAll<HTMLElement>(STOPS)];
  return stops
    .map((stop) => ({ stop, box: stop.getBoundingClientRect() }))
    .filter(({ box }) => box.height > 0)
    .sort((a, b) => a.box.bottom - b.box.bottom || a.box.left - b.box.left);
}

/** Only while the browser looks for the next stop: screen readers find them all. */
function leaveOneStop(list: HTMLElement) {
  const { bottom } = list.getBoundingClientRect();
  const stops = stopsIn(list);
  const left =
    stops.find(({ stop }) => stop === document.activeElement) ?? stops.findLast(({ box }) => box.top < bottom);
  const others = stops.filter((one) => one !== left);
  for (const { stop } of others) stop.tabIndex = -1;
  setTimeout(() => {
    for (const { stop } of others) stop.tabIndex = 0;
  });
}

function walk(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
  if (!step) return;
  const stops = stopsIn(event.currentTarget);
  const at = stops.findIndex(({ stop }) => stop === event.target);
  const next = at < 0 ? undefined : stops[at + step];
  if (!next) return;
  event.preventDefault(); // or the page scrolls
  next.stop.focus();
}
