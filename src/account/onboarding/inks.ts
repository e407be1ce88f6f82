import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { DEV2_ONBOARDING } from '@/ui/people/dev2Onboarding';

/** The main ink of texts and glyphs. */
export const ink = ({ theme, onDeep, text }: Dev2Palette): string => (theme === 'dark' ? onDeep : text);

export const link = ({ theme, accent }: Dev2Palette): string => (theme === 'dark' ? accent.lightest : accent.text);

/** Accent words that stand back behind others. */
export const lightInk = ({ theme, accent }: Dev2Palette): string => (theme === 'dark' ? accent.light : accent.text);

export const errInk = ({ theme }: Dev2Palette): string => DEV2_ONBOARDING.danger[theme];

/** How strong quiet ink is. On a light ground a weak one could not be read. */
export const quietAlpha = ({ theme }: Dev2Palette, alpha: number): number =>
  theme === 'dark' ? alpha : Math.max(alpha, 0.65);
