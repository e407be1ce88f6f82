import { type KeyboardEvent, type RefObject, useEffect, useRef } from 'react';
import type { View, ViewProps } from 'react-native';
import { ARROWS } from '../browser/arrows';
import type { UseArrowKeys } from './arrowKeys.types';

const STOPS = 'a[href], button:not([disabled]), [tabindex="0"]';

export const useArrowKeys: UseArrowKeys = ({ grid = false } = {}) => {
  const list = useRef<HTMLElement>(null);
  useEffect(() => {
    const onTab = ({ key }: { key: string }) =>
      void (key === 'Tab' && list.current && leaveOneStop(list.current, grid));
    document.addEventListener('keydown', onTab, { capture: true }); // captured, for text fields let no keys through
    return () => document.removeEventListener('keydown', onTab, { capture: true });
  }, [grid]);
  const walks = grid
    ? { onKeyDownCapture: walkGrid, tabIndex: -1, dataSet: { board: '' } }
    : { onKeyDownCapture: walk };
  return { ref: list as RefObject<never> as RefObject<View>, ...walks } as object as ViewProps;
};

/**
 * The stops in the order in which they are seen, for a list draws new rows with the views of old ones. They go by their
 * lower edges: what stands within or beside a message then comes before it, and what hangs on it after.
 */
function stopsIn(list: HTMLElement) {
  const stops = [...list.querySelectorAll<HTMLElement>(STOPS)];
  return stops
    .map((stop) => ({ stop, box: stop.getBoundingClientRect() }))
    .filter(({ box }) => box.height > 0)
    .sort((a, b) => a.box.bottom - b.box.bottom || a.box.left - b.box.left);
}

/**
 * Leaves one stop: of a list the last that shows, for what is new stands at its end, and of a grid the chosen one or
 * the first that shows. Only while the browser looks for the next stop: screen readers still find them all.
 */
function leaveOneStop(list: HTMLElement, grid: boolean) {
  const { top, bottom } = list.getBoundingClientRect();
  const stops = stopsIn(list);
  const left =
    stops.find(({ stop }) => stop === document.activeElement) ??
    (grid
      ? (stops.find(({ stop }) => stop.matches('[aria-pressed="true"]')) ??
        stops.find(({ box }) => box.bottom > top + 1) ??
        stops[0])
      : stops.findLast(({ box }) => box.top < bottom));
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

/** Leads to the nearest stop in the direction of the arrow, and rather straight on than aslant. */
function walkGrid(event: KeyboardEvent<HTMLElement>) {
  const way = ARROWS.get(event.key);
  if (!way) return;
  event.preventDefault(); // or the page scrolls
  const from = middleOf((event.target as HTMLElement).getBoundingClientRect());
  const ahead = stopsIn(event.currentTarget).flatMap(({ stop, box }) => {
    const { x, y } = middleOf(box);
    const [right, down] = [x - from.x, y - from.y];
    const along = right * way.right + down * way.down;
    const beside = Math.abs(right * way.down + down * way.right);
    return along > 1 ? [{ stop, far: along + 2 * beside }] : [];
  });
  ahead.sort((a, b) => a.far - b.far)[0]?.stop.focus();
}

const middleOf = ({ x, y, width, height }: DOMRect) => ({ x: x + width / 2, y: y + height / 2 });
