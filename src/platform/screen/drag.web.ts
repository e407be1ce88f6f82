import type { DragScrolls, DragStays, DropPress, FollowTouches, Pull } from './drag.types';

/** In a page the browser itself scrolls, and it comes first. */
export const dragScrolls: DragScrolls = false;

export const dragStays: DragStays = (x, y) => {
  const under = document.elementFromPoint(x, y);
  if (under === null) return false;
  const { webkitUserSelect } = getComputedStyle(under); // Safari knows no other name for it
  return under.matches('input, textarea') || webkitUserSelect === 'text' || isDragged(under);
};

/** Whether what was touched follows the finger itself, as a board does: the browser then leaves the finger to it. */
function isDragged(touched: Element): boolean {
  for (let view: Element | null = touched; view; view = view.parentElement) {
    const { touchAction, overflowY } = getComputedStyle(view);
    if (touchAction === 'none') return true;
    if (/auto|scroll/.test(overflowY)) return false;
  }
  return false;
}

export const dropPress: DropPress = () => {
  const drop = (click: Event) => {
    click.stopPropagation();
    click.preventDefault(); // or a link would open
  };
  addEventListener('click', drop, { capture: true });
  setTimeout(() => removeEventListener('click', drop, { capture: true })); // the click, if any, comes at once
};

/** The last touch that a view took for itself. */
let taken: unknown;

/** A browser that scrolls cancels the app's gesture, but its touch events go on telling where the finger is. */
export const followTouches: FollowTouches = (pull) => ({
  onTouchStart(event) {
    const start = event.nativeEvent as unknown as TouchEvent;
    const [view, inner] = [event.currentTarget as unknown as Element, start.target as Element];
    if (taken === start || !view.contains(inner)) return; // a view further in has it, or a window above the page
    taken = start;
    const [finger, second] = start.touches;
    if (finger && !second && !isDragged(inner) && !scrollsWithin(view, inner)) follow(finger, inner, pull);
  },
});

/** Listens to what was touched, which hears of the finger even when the page has meanwhile dropped it. */
function follow(from: Touch, touched: Element, { begin, move, end }: Pull) {
  let isPull: boolean | undefined;
  const over = new AbortController();
  const how = { passive: true, signal: over.signal };
  function finish() {
    over.abort();
    if (isPull) end();
  }
  function step(event: Event) {
    const [finger, second] = (event as TouchEvent).touches;
    if (!finger || second) return finish();
    const distance = finger.pageY - from.pageY;
    if (isPull) return move(distance);
    isPull ??= Math.abs(distance) > Math.abs(finger.pageX - from.pageX);
    if (isPull) begin(distance);
  }
  touched.addEventListener('touchmove', step, how);
  touched.addEventListener('touchend', finish, how);
  touched.addEventListener('touchcancel', finish, how);
}

/** Whether the finger scrolls something inside the outermost scroll view. */
function scrollsWithin(outer: Element, inner: Element): boolean {
  let canScroll = false;
  for (let view: Element | null = inner; view && view !== outer; view = view.parentElement) {
    if (!/auto|scroll/.test(getComputedStyle(view).overflowY)) continue;
    if (canScroll) return true;
    canScroll = view.scrollHeight > view.clientHeight;
  }
  return false;
}
