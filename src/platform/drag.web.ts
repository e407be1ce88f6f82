import type { DragScrolls, DragSelects, DropPress, FollowTouches } from './drag.types';

/** What scrolls here is the browser's business, and it comes first. */
export const dragScrolls: DragScrolls = false;

export const dragSelects: DragSelects = (x, y) => {
  const under = document.elementFromPoint(x, y);
  return under !== null && (under.matches('input, textarea') || getComputedStyle(under).userSelect === 'text');
};

export const dropPress: DropPress = () => {
  const drop = (click: Event) => {
    click.stopPropagation();
    click.preventDefault(); // a link
  };
  addEventListener('click', drop, { capture: true });
  setTimeout(() => removeEventListener('click', drop, { capture: true })); // the click, if any, comes at once
};

/** The finger that is down, and the view that listens to it. */
let touch: { start: unknown; view: unknown; x: number; y: number; isPull?: boolean } | null = null;

/** A browser that scrolls cancels the gesture, but it goes on telling where the finger is. */
export const followTouches: FollowTouches = ({ begin, move, end }) => {
  function finish(event: { currentTarget: unknown }) {
    if (!touch || touch.view !== event.currentTarget) return;
    if (touch.isPull) end();
    touch = null;
  }
  return {
    onTouchStart(event) {
      const start = event.nativeEvent;
      if (touch?.start === start) return; // a view further in has it
      finish(event); // a second finger
      const finger = start.touches[0];
      if (!finger || start.touches.length > 1) return;
      const view = event.currentTarget as unknown as Element;
      const isTaken = scrollsWithin(view, event.target as unknown as Element);
      touch = { start, view: isTaken ? null : view, x: finger.pageX, y: finger.pageY };
    },
    onTouchMove(event) {
      const finger = event.nativeEvent.touches[0];
      if (!finger || touch?.view !== event.currentTarget) return;
      const distance = finger.pageY - touch.y;
      if (touch.isPull) return move(distance);
      touch.isPull ??= Math.abs(distance) > Math.abs(finger.pageX - touch.x);
      if (touch.isPull) begin(distance);
    },
    onTouchEnd: finish,
    onTouchCancel: finish,
  };
};

/** Whether the finger scrolls something further in than the last scroll view on the way out. */
function scrollsWithin(outer: Element, inner: Element): boolean {
  let canScroll = false;
  for (let view: Element | null = inner; view && view !== outer; view = view.parentElement) {
    if (!/auto|scroll/.test(getComputedStyle(view).overflowY)) continue;
    if (canScroll) return true;
    canScroll = view.scrollHeight > view.clientHeight;
  }
  return false;
}
