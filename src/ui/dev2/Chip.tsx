/*
 * Draws a chip with a label, an optional icon and a picked state that the caller keeps. One look
 * is worked out from the palette and the flags, then goes either to a pressable PillButton or,
 * without `onPress`, to a still view that lays out the icon and words itself. The look and its
 * ground are exported too, so that other things to pick can match.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { pickedState } from '@/platform/keys/pickedState';
import { PillWords } from '../parts/PillBox';
import { PillButton } from '../parts/PillButton';
import { edged } from './buttonLook';

type Props = {
  label: string;
  picked?: boolean;
  /**
   * Leaving it out turns the chip into text that can't be pressed, whatever `disabled` says.
   */
  onPress?: () => void;
  small?: boolean;
  icon?: ReactNode;
  disabled?: boolean;
};

export function Chip({ label, picked = false, onPress, small = false, icon, disabled = false }: Props) {
  // Both branches share this look. The still one ignores its `gap` and has the same 6 from
  // `styles.still`, so the two must change together.
  const look = chipLook(useDev2(), picked, small);
  if (!onPress) {
    return (
      <StillChip picked={picked} disabled={disabled} style={[styles.still, look.box, disabled && styles.disabled]}>
        {icon}
        <PillWords ink={look.ink} style={look.text}>
          {label}
        </PillWords>
      </StillChip>
    );
  }
  return (
    <PillButton
      {...pickedState(picked)}
      look={look}
      label={label}
      icon={icon}
      disabled={disabled}
      popOn={picked}
      onPress={onPress}
    />
  );
}

type StillChipProps = { picked: boolean; disabled: boolean; style: StyleProp<ViewStyle>; children: ReactNode };

/** Only shows something, but pops like the others. */
function StillChip({ picked, disabled, style, children }: StillChipProps) {
  // The hook sits in a component of its own and not in the branch of Chip, because `onPress` may
  // come and go between renders and hooks must run in the same order each time.
  const pop = useSelectPop(picked);
  return (
    <Animated.View
      accessible
      accessibilityRole="text"
      accessibilityState={{ selected: picked, disabled }}
      style={[style, pop]}
    >
      {children}
    </Animated.View>
  );
}

/** Of one of several things to pick, as a chip. */
export const chipLook = (p: Dev2Palette, isPicked: boolean, small = false) => ({
  box: [small ? styles.small : styles.chip, chipGround(p, isPicked)],
  text: dev2Text(small ? 'chip' : 'body.sm', { weight: isPicked ? '600' : '400' }),
  ink: isPicked ? p.accent.text : p.body,
  gap: 6,
});

/** The ground and the edge of whatever can be picked as a chip. */
export const chipGround = (p: Dev2Palette, isPicked: boolean): ViewStyle => ({
  ...(isPicked ? edged(p.accent.wash, p.accent.rule) : edged(p.field, p.over(0.08))),
  borderRadius: radius.pill,
});

/**
 * Heights are minimums, so a chip can grow with enlarged text.
 */
const styles = StyleSheet.create({
  chip: { minHeight: 40, paddingVertical: 9, paddingHorizontal: 14 },
  small: { minHeight: 31, paddingVertical: 7, paddingHorizontal: 12 },
  still: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6, maxWidth: '100%' },
  disabled: { opacity: 0.5 },
});
