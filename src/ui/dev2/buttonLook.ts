/*
 * Translates a button variant and a palette into ground, ink, font weight and the opacity when
 * disabled. `accentGround` and `edged` build the grounds and are exported, so other parts can wear
 * the same look.
 */
import type { ViewStyle } from 'react-native';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { gradient } from '@/design/tokens/dev2Gradients';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

export type ButtonVariant = 'primary' | 'flat' | 'secondary' | 'danger' | 'dangerFill' | 'text';

type Look = { ground: ViewStyle; ink: string; weight: '500' | '600'; disabledOpacity: number };

/**
 * `onboarding` makes a difference to `primary` alone; the other variants ignore it.
 */
export function buttonLook(variant: ButtonVariant, p: Dev2Palette, onboarding = false): Look {
  // Spread first in each case, so that what follows can replace it: `secondary` ends up with
  // weight 500, `dangerFill` with opacity 0.45.
  const strong = { weight: '600', disabledOpacity: 0.5 } as const;
  switch (variant) {
    case 'primary':
      return { ...strong, ground: accentGround(p, onboarding), ink: p.onAccent };
    case 'flat':
      return { ...strong, ground: { backgroundColor: p.accent.base }, ink: p.onAccent };
    case 'secondary':
      return { ...strong, ground: edged(p.fillStrong, p.hair.card), ink: p.text, weight: '500' };
    case 'danger':
      return { ...strong, ground: edged(p.raised, p.warningRule), ink: p.warning };
    case 'dangerFill':
      return { ...strong, ground: { backgroundColor: p.warning }, ink: p.onAccent, disabledOpacity: 0.45 };
    case 'text':
      return { ground: {}, ink: p.accent.text, weight: '500', disabledOpacity: 0.45 };
  }
}

/** A ground with a thin line around it. */
export const edged = (backgroundColor: string, borderColor: string): ViewStyle => ({
  backgroundColor,
  borderColor,
  borderWidth: 1,
});

/** What the accent looks like on buttons, tiles and selections. */
export function accentGround(p: Dev2Palette, onboarding = false): ViewStyle {
  // The plain accent colour lies under the gradient. When `onboarding` is false, spreading it adds
  // nothing, and the ground has no shadow key.
  return {
    backgroundColor: p.accent.base,
    ...backgroundImage(gradient.button(p, onboarding)),
    ...(onboarding && { boxShadow: shadow.buttonLift(p) }),
  };
}
