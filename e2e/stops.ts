import type { Page } from 'playwright';

/** What the Tab key stops at and shouldn't, in the words of a fault. Looking again, only what lay over it then counts. */
function faultyStops(isAgain: boolean): string[] {
  const selector = 'a[href], button:not([disabled]), input:not([disabled]), textarea:not([disabled]), [tabindex="0"]';
  const stops = [...document.querySelectorAll<HTMLElement>(selector)].filter(
    (stop) =>
      stop.tabIndex >= 0 &&
      stop.role !== 'none' && // the two ends of a window, which lead back into it
      stop.checkVisibility({ visibilityProperty: true }) &&
      !stop.closest('[inert]'),
  );
  const windows = document.querySelectorAll('[aria-modal]');
  const front = windows[windows.length - 1] ?? document.body; // a window keeps the keys by itself

  function nameOf(stop: HTMLElement) {
    const named = stop.querySelector('[aria-label], [alt]:not([alt=""])');
    const field = stop instanceof HTMLInputElement || stop instanceof HTMLTextAreaElement ? stop : null;
    return (
      stop.ariaLabel ||
      (stop.getAttribute('aria-labelledby') && 'labelled') ||
      field?.labels?.[0]?.innerText ||
      field?.placeholder ||
      stop.innerText.trim() ||
      named?.getAttribute('aria-label') ||
      named?.getAttribute('alt') ||
      stop.title
    );
  }

  /** Something as large as the screen lies over it. */
  function isBehind(stop: HTMLElement) {
    if (getComputedStyle(stop).pointerEvents === 'none') return false; // it comes up with the focus
    const { x, y, width, height } = stop.getBoundingClientRect();
    const over = document.elementFromPoint(x + width / 2, y + height / 2);
    for (let at = over; at && !at.contains(stop) && !stop.contains(at); at = at.parentElement) {
      if (getComputedStyle(at).pointerEvents === 'none') continue; // only what lies in it takes presses
      const box = at.getBoundingClientRect();
      if (box.width < innerWidth || box.height < innerHeight) continue;
      if (isAgain) return 'over' in (at as HTMLElement).dataset; // the shield of the next stage of a game is another one
      (at as HTMLElement).dataset.over = '';
      return true;
    }
    return false;
  }

  return stops
    .filter((stop) => front.contains(stop))
    .flatMap((stop) => {
      const name = nameOf(stop);
      if (!name) return [`a stop without a name: ${stop.outerHTML.slice(0, 300)}`];
      if (stop.role === 'radio' && !stop.closest('[role="radiogroup"]'))
        return [`a choice without its others: ${name}`];
      if (stop.closest('[aria-hidden="true"]')) return [`a stop that nobody hears of: ${name}`];
      return isBehind(stop) ? [`a stop behind the front: ${name}`] : [];
    });
}

/**
 * Looks at every screen that a person comes to, once it rests: nothing behind the front can be reached, and whatever
 * can has a name. Answers what tells of the last one too.
 */
export function watchStops(page: Page, faults: string[]) {
  const told = new Set<string>();
  let due: ReturnType<typeof setTimeout> | undefined;

  async function look() {
    clearTimeout(due);
    const at = page.url();
    const read = (isAgain: boolean) => page.evaluate(faultyStops, isAgain).catch((): string[] => []); // it goes on to another page
    const first = await read(false);
    if (first.length === 0) return;
    await new Promise((resolve) => setTimeout(resolve, 3_000)); // what shields a new screen goes late in a busy browser
    const still = new Set(page.url() === at ? await read(true) : []);
    for (const fault of first.filter((one) => still.has(one) && !told.has(one))) {
      told.add(fault);
      faults.push(`${new URL(at).pathname} has ${fault}`);
    }
  }

  page.on('framenavigated', (frame) => {
    if (frame !== page.mainFrame()) return;
    clearTimeout(due);
    due = setTimeout(() => void look(), 1_500);
  });
  return look;
}
