/*
 * Writes the theme and the ground into the page's own styles.
 */
import type { AppWindow } from './appWindow.types';

export const appWindow: AppWindow = {
  async dress(theme, ground) {
    // This also picks the side of `light-dark()` in the page's dialogs.
    document.documentElement.style.colorScheme = theme;
    document.body.style.backgroundColor = ground;
  },
};
