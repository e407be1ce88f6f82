import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

/** Soft light behind a mark or a hexagon, whose parent centres it. */
export function Glow({ size }: { size: number }) {
  const { accentA } = useDev2();
  const light = backgroundImage(
    `radial-gradient(circle closest-side at 50% 50%, ${accentA(0.45)} 0%, ${accentA(0)} 65%)`,
  );
  return <View style={[styles.glow, { width: size, height: size, borderRadius: size / 2 }, light]} />;
}

const styles = StyleSheet.create({ glow: { position: 'absolute', pointerEvents: 'none' } });
