import type { ScreenReader } from './screenReader.types';

let region: HTMLElement | undefined;

/** Screen readers read out what changes in a live region, which nobody sees. */
export const screenReader: ScreenReader = {
  announce(words) {
    region ??= makeRegion();
    region.textContent = '';
    // Two equal announcements are two changes only when the region was empty between them.
    setTimeout(() => region && (region.textContent = words), 50);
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
  findsClearViews: true,
};

function makeRegion() {
  const made = document.createElement('div');
  made.setAttribute('role', 'status');
  made.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(made);
  return made;
}
