/*
 * Makes the tab's two icons from SVG paths, both at one size and stroke.
 */
import { lineIcon } from '@/ui/icon';

export const IconBackspace = lineIcon('M9 5.5h10a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H9L3 12zM11.5 9.5l5 5M16.5 9.5l-5 5', {
  size: 19,
  strokeWidth: 1.7,
});
export const IconRecent = lineIcon('M3.5 12a8.5 8.5 0 1 0 17 0a8.5 8.5 0 1 0-17 0zM12 7v5l3.2 2', {
  size: 19,
  strokeWidth: 1.7,
});
