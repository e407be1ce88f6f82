import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Press, Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/backgroundImage';
import { ObArrow, ObChevronBack } from './icons';
import { ink, link } from './inks';
import { OT } from './texts';

type PillProps = {
  label: string;
  onPress: () => void;
  /** Its action runs. */
  working?: boolean;
  disabled?: boolean;
};

type PrimaryProps = PillProps & {
  /** The upper end of its gradient. */
  top?: 'lightest' | 'light';
  arrow?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** What a screen is for. */
export function PrimaryPill({ label, top = 'lightest', arrow = false, style, ...rest }: PrimaryProps) {
  const palette = useDev2();
  const { accent, onAccent } = palette;
  const ground = {
    backgroundColor: accent.base,
    ...backgroundImage(gradient.button(palette, top === 'lightest')),
    boxShadow: shadow.buttonLift(palette),
  };
  return (
    <Pill {...rest} accessibilityLabel={rest.accessibilityLabel ?? label} style={[ground, style]}>
      {rest.working && <Working ink={onAccent} />}
      <OT size={15} lh={20} weight="600" color={onAccent} style={styles.label}>
        {label}
      </OT>
      {arrow && !rest.working && <ObArrow color={onAccent} />}
    </Pill>
  );
}

type SecondaryProps = PillProps & { look?: 'glass' | 'raised'; icon?: ReactNode };

/** The second choice, beside a primary pill. */
export function SecondaryPill({ label, look = 'glass', icon, ...rest }: SecondaryProps) {
  const palette = useDev2();
  const { over, raised, text } = palette;
  const isRaised = look === 'raised';
  const colour = isRaised ? text : ink(palette);
  const ground = isRaised
    ? { backgroundColor: raised, borderColor: over(0.09) }
    : { backgroundColor: over(0.07), borderColor: over(0.14) };
  return (
    <Pill {...rest} accessibilityLabel={label} style={[styles.ruled, ground]}>
      {rest.working ? <Working ink={colour} /> : icon}
      <OT size={isRaised ? 14.5 : 15} lh={20} weight={isRaised ? '500' : '400'} color={colour} style={styles.label}>
        {label}
      </OT>
    </Pill>
  );
}

type PillFrameProps = Omit<PillProps, 'label'> & {
  accessibilityLabel: string;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
};

function Pill({ working = false, disabled = false, style, ...rest }: PillFrameProps) {
  return (
    <Press
      {...rest}
      accessibilityRole="button"
      disabled={disabled || undefined} // false would stand above what is told to screen readers
      busy={working}
      aria-disabled={disabled || working}
      style={[styles.pill, disabled && styles.disabled, style]}
    />
  );
}

const Working = ({ ink }: { ink: string }) => (
  <Shimmer width={18} height={18} radius={9} style={{ backgroundColor: rgba(ink, 0.22) }} />
);

type LinkProps = {
  label: string;
  onPress: () => void;
  /** "right" stands under the end of a field. */
  align?: 'center' | 'right';
  disabled?: boolean;
  accessibilityLabel?: string;
};

export function TextLink({ label, onPress, align = 'center', disabled = false, accessibilityLabel }: LinkProps) {
  const isRight = align === 'right';
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      hitSlop={14}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? label}
      style={[isRight ? styles.right : styles.centre, disabled && styles.disabled]}
    >
      <OT size={isRight ? 13.5 : 14} lh={isRight ? 18 : 19} center={!isRight} color={link(useDev2())}>
        {label}
      </OT>
    </Press>
  );
}

type SmallProps = { label: string; onPress: () => void; outline?: boolean; accessibilityLabel?: string };

/** What can be done about a row, at its end. */
export function SmallPill({ label, onPress, outline = false, accessibilityLabel }: SmallProps) {
  const palette = useDev2();
  const { accent, onAccent, onDeep, theme } = palette;
  const fill = theme === 'dark' ? onDeep : accent.base; // white would be lost on a light ground
  return (
    <Press
      onPress={onPress}
      hitSlop={8}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? label}
      style={[
        styles.small,
        outline ? { borderWidth: 1, borderColor: rgba(accent.light, 0.6) } : { backgroundColor: fill },
      ]}
    >
      <OT size={12.5} lh={17} weight={outline ? '400' : '600'} color={outline ? link(palette) : onAccent}>
        {label}
      </OT>
    </Press>
  );
}

/** Where a small pill will stand once it is known which. */
export const SmallPillLoading = () => <Shimmer width={64} height={33} radius={17} />;

/** The way back, in a row of its own over a form. */
export function BackDisc({ onPress, label = 'Back' }: { onPress: () => void; label?: string }) {
  const palette = useDev2();
  const { over } = palette;
  return (
    <View style={styles.top}>
      <Press
        onPress={onPress}
        hitSlop={4}
        accessibilityRole="button"
        accessibilityLabel={label}
        style={[styles.disc, { backgroundColor: over(0.08), borderColor: over(0.12) }]}
      >
        <ObChevronBack color={ink(palette)} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    minHeight: size.primary,
    paddingHorizontal: space.gutter,
    paddingVertical: space.g6,
    borderRadius: radius.pill,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g8,
  },
  ruled: { borderWidth: 1 },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  centre: { alignSelf: 'center' },
  right: { alignSelf: 'flex-end' },
  small: {
    minHeight: 33,
    paddingHorizontal: space.g14,
    paddingVertical: 7,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  top: { flexDirection: 'row' },
  disc: { width: 40, height: 40, borderWidth: 1, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
