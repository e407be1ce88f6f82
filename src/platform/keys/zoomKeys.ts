/*
 * Offers a screen reader one action that calls `zoom`, its label following `isZoomed`.
 */
import type { ZoomKeys } from './zoomKeys.types';

export const zoomKeys: ZoomKeys = ({ isZoomed, zoom }) => ({
  accessible: true,
  accessibilityActions: [{ name: 'activate', label: isZoomed ? 'Show all of it' : 'Enlarge' }],
  onAccessibilityAction: zoom,
});
