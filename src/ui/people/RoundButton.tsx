import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';

/** Draws an icon in the colour that it gets. */
export type IconIn = (color: string) => ReactNode;

type Props = { label: string; icon: IconIn; onPress?: () => void; disabled?: boolean };

/** Beside a person, for what can be done with them. */
export function RoundAction(props: Props) {
  const { sunken, accent } = useDev2();
  return <RoundButton {...props} size={32} ground={sunken} color={accent.text} />;
}

/** At the end of a page's top bar, as a match for its back button. */
export function RoundIcon(props: Omit<Props, 'disabled'>) {
  const { over, accent } = useDev2();
  return <RoundButton {...props} size={40} ground={over(0.06)} edge={over(0.09)} color={accent.text} />;
}

type RoundButtonProps = Props & { size: number; ground: string; edge?: string; color: string };

export function RoundButton({ label, icon, onPress, disabled, size, ground, edge, color }: RoundButtonProps) {
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={disabled}
      hitSlop={size < 40 ? 6 : 4}
      style={[
        styles.button,
        { width: size, height: size, backgroundColor: ground },
        edge !== undefined && { borderWidth: 1, borderColor: edge },
        disabled && styles.disabled,
      ]}
    >
      {icon(color)}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  disabled: { opacity: 0.5 },
});
