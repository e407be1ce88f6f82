/*
 * Draws a small button in one of seven looks, and a wrapping line to hold several of them. `Pill`
 * looks its kind up in `looks` with the current palette, folds the result into one `look` object
 * and hands the same props to one of two shared parts: `PillBox` when only the icon shows,
 * `PillButton` otherwise. Colours are worked out at each render, while sizes and paddings are
 * shared constants.
 */
import type { ReactNode } from 'react';
import { type AccessibilityRole, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { dev2Text } from '@/design/type/dev2Text';
import { pickedState } from '@/platform/keys/pickedState';
import type { Icon } from '../../icon';
import { PillBox } from '../../parts/PillBox';
import { PillButton } from '../../parts/PillButton';
import { destroyInk } from './dev2You';

type Kind = 'on' | 'ac' | 'plain' | 'danger' | 'destroy' | 'ghost' | 'dashed';

type Props = {
  label: string;
  kind?: Kind;
  icon?: Icon;
  /** Without it the pill only says something. */
  onPress?: () => void;
  disabled?: boolean;
  /** Left out where there is nothing to choose between. */
  selected?: boolean;
  accessibilityLabel?: string;
  accessibilityRole?: AccessibilityRole;
  /** The label is only read out. */
  iconOnly?: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * Stands in for an `onPress` that isn't given, so the shared part still gets a function.
 */
const nothing = () => {};

/** A small button. */
export function Pill({ label, kind = 'plain', icon: Icon, onPress, selected, iconOnly = false, ...props }: Props) {
  // What a kind leaves out falls back here. `danger` takes size 12, weight 400 and the tight
  // padding; `on` brings 13, 600 and the roomy one.
  const { size = 12, weight = '400', ink, surface, padding = tight } = looks[kind](useDev2());
  const { style, ...button } = props;
  const glyph = Icon && <Icon size={14} strokeWidth={1.7} color={ink} />;
  // The line height follows the text: size 13 gives 18, size 12 gives 17. `surface` comes last in
  // the box, so its border colour wins over the transparent one.
  const look = {
    box: [styles.pill, iconOnly ? styles.iconOnly : padding, surface],
    text: [dev2Text('body.sm', { weight }), { fontSize: size, lineHeight: size + 5 }],
    ink,
    oneLine: true,
    gap: 6,
    dim: 0.45,
    reach: 46,
  };
  // With `selected` undefined no picked state is spread, so the pill claims nothing; `false` still
  // says that it isn't picked. The caller's `style` was taken out of `button` to be merged after
  // `inert`.
  const shared = {
    ...button,
    ...(selected !== undefined && pickedState(selected)),
    popOn: selected,
    look,
    label,
    onPress: onPress ?? nothing, // it reads as enabled all the same
    style: [!onPress && styles.inert, style],
  };
  return iconOnly ? <PillBox {...shared}>{glyph}</PillBox> : <PillButton {...shared} icon={glyph} />;
}

/** Pills beside one another, on as many lines as they need. */
export function Pills({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.pills, style]}>{children}</View>;
}

type Look = { ink: string; surface: ViewStyle; size?: number; weight?: string; padding?: ViewStyle };

const roomy: ViewStyle = { paddingVertical: 9, paddingHorizontal: 14 };
const tight: ViewStyle = { paddingVertical: 7, paddingHorizontal: 12 };
const large = { size: 13, padding: roomy };

const looks: Record<Kind, (p: Dev2Palette) => Look> = {
  on: ({ accent, onAccent }) => ({ ...large, ink: onAccent, surface: filled(accent.base, accent.base), weight: '600' }),
  ac: ({ accent, accentA }) => ({
    ...large,
    ink: accent.text,
    surface: filled(accent.wash, accentA(0.45)),
    weight: '500',
  }),
  plain: ({ body, raised, wellRule }) => ({ ...large, ink: body, surface: filled(raised, wellRule) }),
  danger: ({ warning, warningRule }) => ({ ink: warning, surface: { borderColor: warningRule } }),
  destroy: (p) => ({ ink: destroyInk(p), surface: { borderColor: p.warningRule } }),
  ghost: ({ accent }) => ({ ink: accent.text, surface: {}, padding: { paddingVertical: 7, paddingHorizontal: 6 } }),
  dashed: ({ muted, hair }) => ({ ink: muted, surface: { borderColor: hair.dash, borderStyle: 'dashed' } }),
};

/**
 * Declared after `looks`, which works because the entries call it only while a pill renders, when
 * the module has run.
 */
const filled = (backgroundColor: string, borderColor: string): ViewStyle => ({ backgroundColor, borderColor });

const styles = StyleSheet.create({
  pill: {
    minHeight: 33,
    borderWidth: 1, // also where it doesn't show: pills of all kinds line up
    borderColor: 'transparent',
  },
  iconOnly: { paddingVertical: 9, paddingHorizontal: 12 },
  inert: { pointerEvents: 'none' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
