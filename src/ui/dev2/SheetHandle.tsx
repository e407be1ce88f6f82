/*
 * Turns drags on the strip at a sheet's top into movements of that sheet. Letting go hands over to
 * `sheet.release`, while a touch that the system takes away goes to `onLost`, where `Sheet`
 * releases with distance 0 and no downward speed.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { useSheetMotion } from '@/design/motion';
import { rubberBand } from '@/design/scroll/rubberBand';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size, space } from '@/design/tokens/dev2Scales';
import { useHandleDrag } from './useHandleDrag';

type Props = {
  sheet: ReturnType<typeof useSheetMotion>;
  /** The system took the finger away at that speed, in dp a second. */
  onLost: (speed: number) => void;
  style?: StyleProp<ViewStyle>;
};

/** The only part that a sheet is dragged by. */
export function SheetHandle({ sheet, onLost, style }: Props) {
  const { hair } = useDev2();
  const drag = useHandleDrag({
    // Downward the panel follows the finger one to one; upward `rubberBand` damps the pull in
    // relation to the sheet's height. A height of 0 is replaced by 1.
    follow: (distance) => sheet.follow(distance > 0 ? distance : rubberBand(distance, sheet.height.current || 1)),
    release: sheet.release,
    lose: onLost,
  });
  return (
    <View {...drag} aria-hidden style={[styles.strip, style]}>
      <View style={[styles.handle, { backgroundColor: hair.dash }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { alignItems: 'center', paddingTop: space.g10, paddingBottom: space.g12 },
  handle: { width: size.handleW, height: size.handleH, borderRadius: size.handleH / 2 },
});
