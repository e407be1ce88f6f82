/*
 * Picks ink colours by theme: `onDeep` serves only in the dark theme, since deep grounds turn to
 * the page colour in the light one.
 */
import { alpha } from '@/design/tokens/colourMaths';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { DEV2_ONBOARDING } from './dev2Onboarding';

/** For text on a deep or a glass ground. */
export function onDeepInk({ theme, onDeep, text, over }: Dev2Palette): { strong: string; soft: string } {
  return theme === 'dark' ? { strong: onDeep, soft: alpha(onDeep, 0.66) } : { strong: text, soft: over(0.66) };
}

export function destroyInk({ theme }: Dev2Palette): string {
  return DEV2_ONBOARDING.danger[theme];
}
