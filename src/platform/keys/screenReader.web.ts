import type { ScreenReader } from './screenReader.types';

/** Long enough for a screen reader to hear of the words, before others take their place. */
const HEARD_MS = 250;
/** Long enough for it to take them in. Then nobody shall come upon them: their message may be deleted. */
const SPOKEN_MS = 2_000;

let region: HTMLElement | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
const waiting: string[] = [];
let isHeard = true;
const say = (words: string) => void (region && (region.textContent = words));

function sayNext() {
  clearTimeout(timer);
  isHeard = false;
  say('');
  // Two equal announcements are two changes only when the region was empty between them.
  timer = setTimeout(() => {
    say(waiting.shift() ?? '');
    timer = setTimeout(rest, HEARD_MS);
  }, 50);
}

function rest() {
  if (waiting.length > 0) return sayNext();
  isHeard = true;
  timer = setTimeout(say, SPOKEN_MS - HEARD_MS, '');
}

/** Screen readers read out what changes in a live region, which nobody sees. */
export const screenReader: ScreenReader = {
  announce(words) {
    region ??= makeRegion();
    waiting.push(words);
    if (isHeard) sayNext();
  },
  moveTo(view) {
    const element = view as unknown as HTMLElement | null;
    if (!element) return;
    if (!element.hasAttribute('tabindex')) {
      element.tabIndex = -1; // a title takes the focus, but is no stop, and has nothing to press
      element.style.outline = 'none';
    }
    element.focus({ preventScroll: true });
  },
  readsAlerts: true,
  findsClearViews: true,
};

function makeRegion() {
  const made = document.createElement('div');
  made.setAttribute('role', 'status');
  made.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(made);
  return made;
}
