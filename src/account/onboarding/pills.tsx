/*
 * Gives the onboarding screens their buttons, from the main pill down to a text link and a back
 * disc. The pills work out a `look` from the palette of the current theme, made of a box, a text
 * style and an ink, and hand it to `PillButton`. The link and the disc build on `Press` and
 * `RoundButton` instead. `working` goes on as `busy`, while `disabled` and the press handler pass
 * through, so refusing presses is left to the button underneath.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion/Press';
import { Shimmer } from '@/design/motion/Shimmer';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { shadow } from '@/design/tokens/dev2Shadows';
import { dev2Text } from '@/design/type/dev2Text';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import { useSettled } from '@/ui/useSettled';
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
export function PrimaryPill({ top = 'lightest', arrow = false, working, style, ...props }: PrimaryProps) {
  const palette = useDev2();
  // Until this turns true the pill takes no pointer events, so a quick second tap on the former
  // pill can't set off this one.
  const isSettled = useSettled(); // it stands where the step before had its own
  const { accent, onAccent } = palette;
  const ground = {
    backgroundColor: accent.base,
    ...backgroundImage(gradient.button(palette, top === 'lightest')),
    boxShadow: shadow.buttonLift(palette),
  };
  // The arrow gives way while the action runs. The screen's `style` comes before `settling`, so it
  // can't bring the presses back too early.
  return (
    <PillButton
      {...props}
      look={{ box: ground, text: dev2Text('button'), ink: onAccent }}
      busy={working}
      trailing={arrow && !working && <ObArrow color={onAccent} />}
      style={[style, !isSettled && styles.settling]}
    />
  );
}

type SecondaryProps = PillProps & { look?: 'glass' | 'raised'; icon?: ReactNode };

/** The second choice, beside a primary pill. */
export function SecondaryPill({ look = 'glass', working, ...props }: SecondaryProps) {
  const palette = useDev2();
  const { over, raised, text } = palette;
  // Both looks are built on each render and one is picked by key, so a new name in `look` needs an
  // entry here too.
  const looks = {
    glass: {
      box: edged(over(0.07), over(0.14)),
      text: dev2Text('button', { weight: '400' }),
      ink: ink(palette),
    },
    raised: {
      box: edged(raised, over(0.09)),
      text: [dev2Text('button', { weight: '500' }), styles.raised],
      ink: text,
    },
  };
  return <PillButton {...props} look={looks[look]} busy={working} />;
}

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
  // The touch area makes up for the small text: a line of 19 with 14 above and below gives 47.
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
export function SmallPill({ outline = false, ...props }: SmallProps) {
  const palette = useDev2();
  const { accent, onAccent, onDeep, theme } = palette;
  const fill = theme === 'dark' ? onDeep : accent.base; // white would be lost on a light ground
  // An outlined pill gets a border and no ground, so its ink below changes from `onAccent` to the
  // link colour.
  const edge = outline ? { borderWidth: 1, borderColor: rgba(accent.light, 0.6) } : { backgroundColor: fill };
  const text = [dev2Text('meta', { weight: outline ? '400' : '600' }), styles.smallText];
  return <PillButton {...props} look={{ box: [styles.small, edge], text, ink: outline ? link(palette) : onAccent }} />;
}

/** Where a small pill will stand once it is known which. */
export const SmallPillLoading = () => <Shimmer width={64} height={33} radius={17} />;

/** The way back, in a row of its own over a form. */
export function BackDisc({ onPress, label = 'Back' }: { onPress: () => void; label?: string }) {
  const palette = useDev2();
  const { over } = palette;
  const colour = ink(palette);
  return (
    <View style={styles.top}>
      <RoundButton
        look={{ size: 40, box: edged(over(0.08), over(0.12)), ink: colour, reach: 48 }}
        label={label}
        onPress={onPress}
      >
        <ObChevronBack color={colour} />
      </RoundButton>
    </View>
  );
}

/**
 * Small pills are 33 high in both forms: 17 of line height, twice 7 of padding and twice 1 of
 * border make 33, and `minHeight` lifts the filled one, which has no border, from 31.
 * `SmallPillLoading` has the same 33, so a row keeps its height when the pill comes in. These
 * numbers have to change together.
 */
const styles = StyleSheet.create({
  settling: { pointerEvents: 'none' },
  raised: { fontSize: 14.5 },
  disabled: { opacity: 0.5 },
  centre: { alignSelf: 'center' },
  right: { alignSelf: 'flex-end' },
  small: {
    minHeight: 33,
    paddingHorizontal: space.g14,
    paddingVertical: 7,
    borderRadius: radius.pill,
  },
  smallText: { fontSize: 12.5, lineHeight: 17 },
  top: { flexDirection: 'row' },
});
