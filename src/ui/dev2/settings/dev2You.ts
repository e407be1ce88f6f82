import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { destroyColours } from '../../destroyColours';

/** Colours of the settings pages that follow neither the accent nor the room. */
export const DEV2_YOU = {
  /** In the light theme, in place of the palette's page. */
  lightPage: '#FFFFFF',
  destroy: destroyColours,
  destroyFill: '#DC2626',
  onDestroyFill: '#FFFFFF',
} as const;

export function destroyInk({ theme }: Dev2Palette): string {
  return DEV2_YOU.destroy[theme];
}
