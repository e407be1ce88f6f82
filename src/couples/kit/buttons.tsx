/*
 * Gives the shared pill and round buttons the looks of a couple's room. Each component reads the
 * theme or the couple's ink, makes a look of box, text and ink colour from it, and leaves the
 * pressing to `PillButton` or `RoundButton`. `RoomButton` picks its look from a table by variant,
 * while the smaller ones build theirs in place.
 */
import type { Ref } from 'react';
import type { StyleProp, View, ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { shadow } from '@/design/tokens/dev2Shadows';
import { dev2Text } from '@/design/type/dev2Text';
import { accentGround, edged } from '@/ui/dev2/buttonLook';
import { IconLeave } from '@/ui/classic/icons';
import { IconPlay } from '@/ui/dev2/icons';
import { PillButton, type PillLook } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import { type CouplesInk, useCouplesInk } from './couplesInk';

type Variant = 'primary' | 'quiet' | 'leave';

type Props = {
  label: string;
  onPress?: () => void;
  variant?: Variant;
  busy?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

export function RoomButton({ variant = 'primary', ...props }: Props) {
  // Both hooks run whatever the variant, so their order stays the same when it changes; the
  // entries of `looks` are plain functions and must not call hooks.
  const look = looks[variant](useDev2(), useCouplesInk());
  // False for the other variants, which leaves them without an icon.
  const icon = variant === 'leave' && <IconLeave size={17} color={look.ink} />;
  return <PillButton {...props} look={look} icon={icon} />;
}

/**
 * Shared by the three variants and put first in `box`, so that what follows can override it.
 */
const pill = { minHeight: 48, paddingHorizontal: 18 };

/**
 * Typed as a record over `Variant`, so a new variant doesn't compile until it has a look.
 */
const looks: Record<Variant, (p: Dev2Palette, ink: CouplesInk) => PillLook> = {
  primary: (p) => ({
    box: [pill, accentGround(p), { boxShadow: shadow.buttonLift(p) }],
    text: [dev2Text('button'), { fontSize: 14 }],
    ink: p.onAccent,
  }),
  quiet: (p) => ({
    box: [pill, edged(p.raised, p.hair.base)],
    text: [dev2Text('button', { weight: '400' }), { fontSize: 14 }],
    ink: p.text,
  }),
  // The later `minHeight` wins: this one is 52 high at least, not 48. The edge is the rule's
  // colour at half strength.
  leave: (_, { leave, leaveRule }) => ({
    box: [pill, { minHeight: 52 }, edged('transparent', alpha(leaveRule, 0.5))],
    text: [dev2Text('button', { weight: '400' }), { fontSize: 14.5 }],
    ink: leave,
  }),
};

type ActionProps = {
  ref?: Ref<View>;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  accessibilityLabel?: string;
};

/**
 * Words without a ground or side padding, centred in their parent.
 */
export function TextAction(props: ActionProps) {
  const { word } = useCouplesInk();
  // `as const` keeps "center" a literal, which the style type asks for.
  const look = {
    box: { alignSelf: 'center', minHeight: 34, paddingVertical: 8, paddingHorizontal: 0 },
    text: dev2Text('label', { weight: '400' }),
    ink: word,
  } as const;
  return <PillButton {...props} look={look} />;
}

/** Small, at the end of a row or beside a title. */
export function PillAction(props: Omit<ActionProps, 'disabled'>) {
  // The ground is `pageDeep`, the same as that of `RoundPlay`.
  const { pageDeep, body } = useDev2();
  const look = {
    box: { minHeight: 27, paddingVertical: 6, paddingHorizontal: 10, backgroundColor: pageDeep },
    text: dev2Text('chip'),
    ink: body,
  };
  return <PillButton {...props} look={look} />;
}

/**
 * No words are drawn here, only the icon, so `label` is required and goes on to `RoundButton`.
 */
export function RoundPlay(props: { onPress: () => void; label: string }) {
  const { pageDeep, body } = useDev2();
  return (
    <RoundButton {...props} look={{ size: 32, box: { backgroundColor: pageDeep }, ink: body }}>
      <IconPlay size={12} color={body} />
    </RoundButton>
  );
}
