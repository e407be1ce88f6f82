/*
 * Builds the sheet's rounded corners, top edge, background and upward shadow from the palette it
 * is given. The gradient reaches base at 30%, so below that it matches the plain colour set under
 * it.
 */
import type { ViewStyle } from 'react-native';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

/** What the sheet about a person wears over the look of other sheets. */
export function personSheetStyle({ theme, sheetTop: [top, base], over }: Dev2Palette): ViewStyle {
  // The dark theme gets the heavier shadow, 0.45 against 0.11.
  const shade = theme === 'dark' ? alpha(DEV2_BASE.dark.shade, 0.45) : alpha(DEV2_BASE.light.text, 0.11);
  return {
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
    borderTopColor: over(0.1),
    backgroundColor: base,
    ...backgroundImage(`linear-gradient(180deg, ${top} 0%, ${base} 30%)`),
    boxShadow: `0 -14px 40px ${shade}`,
  };
}
