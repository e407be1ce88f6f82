/*
 * Hands announcements and focus moves to the phone's screen reader through `AccessibilityInfo`; a
 * null view is skipped.
 */
import { AccessibilityInfo } from 'react-native';
import type { ScreenReader } from './screenReader.types';

export const screenReader: ScreenReader = {
  announce: (words) => AccessibilityInfo.announceForAccessibility(words),
  moveTo: (view) => view && AccessibilityInfo.sendAccessibilityEvent(view, 'focus'),
  readsAlerts: false,
  findsClearViews: false,
};
