/*
 * Draws a small action button that shows by itself that its action is running. The kind picks
 * three colours from a table, useBusy wraps onPress and tells whether the action is still under
 * way, and PillButton draws the result. Acts sets several such buttons in a wrapping row.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Palette } from '@/design/tokens/palette';
import { control } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import type { Icon } from '../icon';
import { PillButton } from '../parts/PillButton';
import { useBusy } from '../useBusy';

type Kind = 'on' | 'out' | 'ac' | 'plain' | 'danger' | 'ghost';

type Props = {
  label: string;
  kind?: Kind;
  icon?: Icon;
  /** The pill is busy until the promise that this returns has settled. */
  onPress?: () => unknown;
  disabled?: boolean;
  /** Shares its row with the others that grow. */
  grow?: boolean;
  tall?: boolean;
  accessibilityLabel?: string;
  workingLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** An action that waits for what it has started. */
export function Pill({ label, kind = 'plain', icon: Icon, onPress, grow = false, tall = false, ...props }: Props) {
  // The accessibilityLabel stays in the rest, but the one set after the spread below wins, so the
  // label stands in when none is given.
  const { workingLabel = 'One moment…', style, ...button } = props;
  // The order in the tuple matters: ground, edge, ink. All three are plain strings, so the types
  // wouldn't notice a swap.
  const [backgroundColor, borderColor, ink] = looks[kind](useTheme().c);
  const { busy, press } = useBusy(onPress);
  // Later entries win: a ghost's side padding of 6 replaces the 13 of the pill, and tall raises
  // the least height from 34 to 42.
  const box = [styles.pill, tall && styles.tall, { backgroundColor, borderColor }, kind === 'ghost' && styles.ghost];
  // While busy only the visible words change to the working label; the accessible name stays the
  // same, so a screen reader still finds the same button. Without onPress no handler is passed at
  // all, rather than one that does nothing.
  return (
    <PillButton
      {...button}
      look={{ ...pill, box, text: tall ? large : small, ink }}
      label={busy ? workingLabel : label}
      accessibilityLabel={props.accessibilityLabel ?? label}
      icon={Icon && <Icon size={14} color={ink} />}
      busy={busy}
      onPress={onPress && press}
      style={[grow && styles.grow, style]}
    />
  );
}

/** The ground, the edge and the ink. */
const looks: Record<Kind, (c: Palette) => readonly [string, string, string]> = {
  on: (c) => [c.gold, c.gold, c['bg.page']],
  out: (c) => ['transparent', c['gold.wash.rule'], c['gold.text']],
  ac: (c) => [c['gold.wash'], c['gold.wash.rule'], c['gold.text']],
  plain: (c) => [c['bg.sunken'], c.rule, c['text.primary']],
  danger: (c) => [c['bg.raised'], c.rust, c.rust],
  ghost: (c) => ['transparent', 'transparent', c['gold.text']],
};

const small = [classicText('label', { weight: '500' }), { fontSize: 12.5 }];
/**
 * Style arrays may be nested and the last value wins, so this is the small text with 13 in place
 * of 12.5.
 */
const large = [small, { fontSize: 13 }];
const pill = { oneLine: true, gap: 7, mark: 13, dim: 0.45, press: PressScale };

/** Actions side by side, on as many lines as they need. */
export function Acts({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.acts, style]}>{children}</View>;
}

/**
 * Pills that grow start from a basis of 0, so they share the row evenly instead of by the length
 * of their labels.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    minHeight: 34,
    paddingVertical: 4,
    paddingHorizontal: 13,
    borderWidth: control.hairline,
  },
  tall: { minHeight: 42 },
  ghost: { paddingHorizontal: 6 },
  grow: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  acts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
