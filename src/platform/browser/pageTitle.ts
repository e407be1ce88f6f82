const APP = 'Velmora';

let isSecret = false;
let isDue = false;

/** Names the page after the screen in front, soon: a screen that opens changes in many steps. */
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

/** Of a screen that is kept out of screenshots, the browser's tabs and history don't tell either. */
export function keepTitle(secret: boolean): void {
  isSecret = secret;
  namePage(); // going back there changes nothing else
}

/** By the name that it was given, or else by its first title. What lies over it for a moment names nothing. */
function nameInFront(): string {
  const inFront = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].find(
      (element) => !element.closest('[inert], [aria-modal]') && element.checkVisibility(),
    );
  const title = inFront('h1');
  const name = inFront('[data-name]')?.dataset.name ?? title?.ariaLabel ?? title?.innerText ?? '';
  return name.trim().replace(/\s+/g, ' ').replace(/\.$/, '');
}
