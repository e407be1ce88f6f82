/*
 * Turns a kind into the box, text style, ink and gap that the shared PillButton draws. Links leave
 * early with a fixed look of bare words. The other kinds fetch surface, ink and weight from a
 * table of functions that take the palette, so colours follow the theme at each render, and size
 * and lift are added after that.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { dev2Text } from '@/design/type/dev2Text';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { edged } from '../dev2/buttonLook';
import { PillButton } from '../parts/PillButton';
import { destroyInk, onDeepInk } from './inks';

type LinkKind = 'link' | 'linkWarning';
type SurfaceKind = 'primary' | 'raised' | 'danger' | 'destroy' | 'glass' | 'sunken';

type Props = {
  label: string;
  onPress?: () => void;
  kind?: SurfaceKind | LinkKind;
  icon?: ReactNode;
  trailing?: ReactNode;
  small?: boolean;
  /** The brighter primary button of onboarding. */
  onboarding?: boolean;
  disabled?: boolean;
  /** While its action runs. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

/** The buttons of the people and circle screens. */
export function PButton({ kind = 'primary', small = false, onboarding = false, ...props }: Props) {
  const palette = useDev2();
  if (kind === 'link' || kind === 'linkWarning') {
    // A link shows words alone: an icon or trailing node is taken out here, so PillButton doesn't
    // get it.
    const { icon: _icon, trailing: _trailing, ...words } = props;
    const ink = kind === 'link' ? palette.accent.text : palette.warning;
    return (
      <PillButton {...words} look={{ box: link, text: dev2Text('label', { weight: '400' }), ink, unmarked: true }} />
    );
  }
  // The links have returned by now, which narrows kind to the keys that the table has.
  const { surface, ink, weight } = looks[kind](palette, onboarding);
  const isPrimary = kind === 'primary';
  // Only a primary button of full size is lifted by a shadow. The gap depends on size first, then
  // on kind: a small primary button gets g6, not g8.
  const look = {
    box: [small ? low : wide, surface, isPrimary && !small && { boxShadow: shadow.buttonLift(palette) }],
    text: small ? dev2Text('label', { weight }) : [dev2Text(isPrimary ? 'button' : 'body', { weight }), line],
    ink,
    gap: small ? space.g6 : isPrimary ? space.g8 : 9,
  };
  return <PillButton {...props} look={look} />;
}

type Look = { surface: ViewStyle; ink: string; weight: string };

/**
 * As a Record over SurfaceKind, this fails to compile when a kind lacks its entry. Only primary
 * reads bright, so onboarding changes nothing on the others.
 */
const looks: Record<SurfaceKind, (p: Dev2Palette, bright: boolean) => Look> = {
  primary: (p, bright) => ({
    surface: { backgroundColor: p.accent.base, ...backgroundImage(gradient.button(p, bright)) },
    ink: p.onAccent,
    weight: '600',
  }),
  raised: (p) => ({ surface: edged(p.raised, p.over(0.09)), ink: p.text, weight: '500' }),
  danger: (p) => ({ surface: edged(p.raised, p.warningRule), ink: p.warning, weight: '500' }),
  // Differs from danger in its ink alone.
  destroy: (p) => ({ surface: edged(p.raised, p.warningRule), ink: destroyInk(p), weight: '500' }),
  glass: (p) => ({ surface: edged(p.over(0.07), p.over(0.14)), ink: onDeepInk(p).strong, weight: '400' }),
  sunken: (p) => ({ surface: { backgroundColor: p.sunken }, ink: p.text, weight: '400' }),
};

const wide = { paddingHorizontal: 16 };
/**
 * Spreads wide, so a change to the side padding reaches small buttons too.
 */
const low = { ...wide, minHeight: 44 };
const line = { lineHeight: 20 };
const link = { alignSelf: 'center', minHeight: 32, paddingVertical: 8, paddingHorizontal: 0 } as const;
