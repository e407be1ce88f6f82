import { destroyColours } from '../destroyColours';

/** Colours that the people screens share with onboarding and the launch veil. */
export const DEV2_ONBOARDING = {
  /** Inside the user's own hexagon while they make their profile, in the light theme with the plum accent. */
  youInnerLight: '#F3E1F2',
  danger: destroyColours,
  /** The disc behind the mark at launch: its width, and how strong, how far out and how far down it shines. */
  splashGlow: { size: 520, alpha: 0.55, stop: 62, top: '44%' },
} as const;
