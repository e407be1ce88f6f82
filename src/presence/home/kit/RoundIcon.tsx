import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import type { Icon } from '@/ui/icon';

type Props = {
  label: string;
  icon: Icon;
  /** Without one it can't be pressed. */
  onPress?: () => void;
  filled?: boolean;
  size?: 36 | 40;
};

/** A round button that is only an icon. */
export function RoundIcon({ label, icon: Glyph, onPress, filled = false, size = 36 }: Props) {
  const { accent, onAccent, sunken, text } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={!onPress}
      hitSlop={(44 - size) / 2 + 2}
      style={[
        styles.circle,
        { width: size, height: size, backgroundColor: filled ? accent.base : sunken },
        !onPress && styles.disabled,
      ]}
    >
      <Glyph size={17} strokeWidth={1.7} color={filled ? onAccent : text} />
    </Press>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  disabled: { opacity: 0.5 },
});
