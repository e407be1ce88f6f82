import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/pickedState';

type Props = {
  label: string;
  picked?: boolean;
  onPress?: () => void;
  small?: boolean;
  icon?: ReactNode;
  disabled?: boolean;
};

export function Chip({ label, picked = false, onPress, small = false, icon, disabled = false }: Props) {
  const p = useDev2();
  const style = [styles.chip, small && styles.small, chipGround(p, picked), disabled && styles.disabled];
  const content = (
    <>
      {icon}
      <DText
        s={small ? 'chip' : 'body.sm'}
        weight={picked ? '600' : '400'}
        color={picked ? p.accent.text : p.body}
        numberOfLines={1}
        style={styles.label}
      >
        {label}
      </DText>
    </>
  );
  if (!onPress) {
    return (
      <StillChip picked={picked} disabled={disabled} style={style}>
        {content}
      </StillChip>
    );
  }
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      popOn={picked}
      hitSlop={small ? 6 : 2}
      accessibilityRole="button"
      accessibilityLabel={label}
      {...pickedState(picked)}
      style={style}
    >
      {content}
    </Press>
  );
}

type StillChipProps = { picked: boolean; disabled: boolean; style: StyleProp<ViewStyle>; children: ReactNode };

/** Only shows something, but pops like the others. */
function StillChip({ picked, disabled, style, children }: StillChipProps) {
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

/** The ground and the edge of whatever can be picked as a chip. */
export function chipGround(p: Dev2Palette, isPicked: boolean): ViewStyle {
  return {
    borderRadius: radius.pill,
    borderWidth: 1,
    backgroundColor: isPicked ? p.accent.wash : p.field,
    borderColor: isPicked ? p.accent.rule : p.over(0.08),
  };
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingVertical: 9,
    paddingHorizontal: 14,
    maxWidth: '100%',
  },
  small: { paddingVertical: 7, paddingHorizontal: 12 },
  label: { flexShrink: 1, minWidth: 0 },
  disabled: { opacity: 0.5 },
});
