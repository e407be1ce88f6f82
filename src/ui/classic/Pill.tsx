import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Palette } from '@/design/tokens/palette';
import { control, radius, slopFor } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import type { Icon } from '../icon';
import { useBusy } from '../useBusy';
import { Spinner } from './Tick';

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
export function Pill({ label, kind = 'plain', icon: Icon, onPress, disabled = false, ...props }: Props) {
  const { grow = false, tall = false, workingLabel = 'One moment…' } = props;
  const { ground, edge, ink } = looks[kind](useTheme().c);
  const { busy, press } = useBusy(onPress);
  const minHeight = tall ? 42 : 34;
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={props.accessibilityLabel ?? label}
      aria-busy={busy}
      onPress={press}
      disabled={disabled || busy}
      hitSlop={slopFor(minHeight)}
      style={[
        styles.pill,
        { minHeight, backgroundColor: ground, borderColor: edge },
        kind === 'ghost' && styles.ghost,
        grow && styles.grow,
        disabled && styles.disabled,
        !onPress && styles.still,
        props.style,
      ]}
    >
      {busy ? <Spinner size={13} color={ink} /> : Icon && <Icon size={14} color={ink} />}
      <Text
        variant="label"
        weight="500"
        color={ink}
        numberOfLines={1}
        style={[styles.label, { fontSize: tall ? 13 : 12.5 }]}
      >
        {busy ? workingLabel : label}
      </Text>
    </PressScale>
  );
}

const looks: Record<Kind, (c: Palette) => { ground: string; edge: string; ink: string }> = {
  on: (c) => ({ ground: c.gold, edge: c.gold, ink: c['bg.page'] }),
  out: (c) => ({ ground: 'transparent', edge: c['gold.wash.rule'], ink: c['gold.text'] }),
  ac: (c) => ({ ground: c['gold.wash'], edge: c['gold.wash.rule'], ink: c['gold.text'] }),
  plain: (c) => ({ ground: c['bg.sunken'], edge: c.rule, ink: c['text.primary'] }),
  danger: (c) => ({ ground: c['bg.raised'], edge: c.rust, ink: c.rust }),
  ghost: (c) => ({ ground: 'transparent', edge: 'transparent', ink: c['gold.text'] }),
};

/** Actions side by side, on as many lines as they need. */
export function Acts({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.acts, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    maxWidth: '100%',
    paddingHorizontal: 13,
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  ghost: { paddingHorizontal: 6 },
  grow: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  disabled: { opacity: 0.45 },
  still: { pointerEvents: 'none' },
  label: { flexShrink: 1, minWidth: 0 },
  acts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
