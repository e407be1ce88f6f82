/*
 * Gives the shared `PillButton` one of four looks and stretches it across its parent. `kind` picks
 * a function from `looks`, which turns the palette into ground, ink and text style; the other
 * props pass through untouched.
 */
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { dev2Text } from '@/design/type/dev2Text';
import { PillButton } from '../../parts/PillButton';
import { accentGround, edged } from '../buttonLook';
import { DEV2_YOU, destroyInk } from './dev2You';

type Kind = 'primary' | 'secondary' | 'danger' | 'destroy';

type Props = {
  /** Says itself how far things are while the button is busy. */
  label: string;
  onPress?: () => void;
  kind?: Kind;
  disabled?: boolean;
  busy?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** What a page is there to do. */
export function BigButton({ kind = 'primary', ...props }: Props) {
  // The hook runs whatever the kind, as hooks must; the looks are plain functions that only
  // receive its palette.
  const { ground, ink, text } = looks[kind](useDev2());
  return <PillButton {...props} look={{ box: [wide, ground], text, ink, dim: 0.45, unmarked: true }} />;
}

type Look = { ground: ViewStyle; ink: string; text: StyleProp<TextStyle> };

const strong = dev2Text('button');
/**
 * The size stands after the shared text style so that it wins.
 */
const quiet = [dev2Text('button', { weight: '500' }), { fontSize: 14.5 }];

/**
 * The Record asks for a look for each `Kind`, so a new kind does not compile without one.
 */
const looks: Record<Kind, (p: Dev2Palette) => Look> = {
  primary: (p) => ({ ground: accentGround(p), ink: p.onAccent, text: strong }),
  secondary: (p) => ({ ground: edged(p.raised, p.hair.base), ink: p.text, text: quiet }),
  danger: (p) => ({ ground: edged(p.raised, p.warningRule), ink: destroyInk(p), text: quiet }),
  // Takes no palette: its fill and ink are the fixed colours of `DEV2_YOU`.
  destroy: () => ({
    ground: { backgroundColor: DEV2_YOU.destroyFill },
    ink: DEV2_YOU.onDestroyFill,
    text: strong,
  }),
};

/**
 * `as const` keeps 'stretch' a literal, which the style type demands.
 */
const wide = { alignSelf: 'stretch', paddingHorizontal: 20 } as const;
