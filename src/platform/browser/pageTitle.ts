const APP = 'Velmora';

let isSecret = false;
let isDue = false;

/** Names the page after the screen in front. It waits a moment, for a screen that opens changes in many steps. */
export function namePage(): void {
  if (isDue) return;
  isDue = true;
  setTimeout(() => {
    isDue = false;
    const name = isSecret ? '' : nameInFront();
    const title = name ? `${name} · ${APP}` : APP;
    if (document.title === title) return;
    document.title = title;
    // On a wide screen the app stands in a frame, and the page around it has the tab.
    if (window.frameElement?.id === 'column') parent.document.title = title;
  }, 100);
}

/** Keeps the name of a screen out of the browser's tabs and history, as the screen is kept out of screenshots. */
export function keepTitle(secret: boolean): void {
  isSecret = secret;
  namePage(); // nothing else changes when such a screen comes to the front again
}

/** The name that the screen in front was given, or else its first title. What lies over it briefly names nothing. */
function nameInFront(): string {
  const inFront = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].find(
      (element) => !element.closest('[inert], [aria-modal]') && element.checkVisibility(),
    );
  const title = inFront('h1');
  const name = inFront('[data-name]')?.dataset.name ?? title?.ariaLabel ?? title?.innerText ?? '';
  return name.trim().replace(/\s+/g, ' ').replace(/\.$/, '');
}
