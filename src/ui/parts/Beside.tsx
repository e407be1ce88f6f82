import { type ReactNode, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { unheard } from '@/platform/keys/unheard';
import { useSettled } from '../useSettled';
import { missBy } from './missBy';

type Props = { onPress: () => void; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** The ground around a window. A press there closes it; the window has a button for it too, or a `WayOut`. */
export function Beside({ onPress, style, children }: Props) {
  const isSettled = useSettled(); // the second of two quick presses would close what the first one opened
  return (
    <Pressable {...unheard} onPress={isSettled ? onPress : undefined} style={[StyleSheet.absoluteFill, style]}>
      {children}
    </Pressable>
  );
}

type WayOutProps = { label?: string; hint?: string; onPress: () => void };

/** Closes a window that only a press beside it would close. It stands at its end, and shows while it has the focus. */
export function WayOut({ label = 'Close', hint, onPress }: WayOutProps) {
  const { raised, hair } = useDev2();
  const { top } = useSafeAreaInsets();
  const [hasFocus, setFocus] = useState(false);
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      hitSlop={missBy(size.iconButton)}
      onPress={onPress}
      onFocus={() => setFocus(true)}
      onBlur={() => setFocus(false)}
      style={[
        styles.wayOut,
        { top: top + space.g12, backgroundColor: raised, borderColor: hair.strong },
        !hasFocus && styles.unseen,
      ]}
    >
      <DText s="body.sm">{label}</DText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  wayOut: {
    position: 'absolute',
    alignSelf: 'center',
    justifyContent: 'center',
    minHeight: size.iconButton,
    paddingHorizontal: space.g18,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  /** A phone's screen reader passes by what is fully clear. */
  unseen: { opacity: 0.002, pointerEvents: 'none' },
});
