import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BLUR_METHOD, useBlurTarget } from '@/design/theme/BlurStage';
import { BlurView } from '@/platform/pictures/blur';
import { Beside } from '@/ui/parts/Beside';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = {
  /** The phone's own way back. */
  onClose: () => void;
  /** What lies over the game. */
  scrim: string;
  /** One of the buttons does the same. */
  scrimCloses?: boolean;
  /** The ground and the upper edge. */
  panel: ViewStyle;
  /** What stays free below, besides what the phone needs. */
  foot: number;
  children: ReactNode;
};

/** A question over a game, at the foot of the screen. */
export function GameSheet({ onClose, scrim, scrimCloses = false, panel, foot, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  const ground = useBlurTarget();
  const shade = { backgroundColor: scrim };
  return (
    <OverScreen onClose={onClose}>
      {ground && (
        <BlurView
          blurTarget={ground}
          blurMethod={BLUR_METHOD}
          intensity={15}
          tint="dark"
          style={StyleSheet.absoluteFill}
        />
      )}
      {scrimCloses ? <Beside onPress={onClose} style={shade} /> : <View style={[StyleSheet.absoluteFill, shade]} />}
      <View style={styles.room}>
        <View style={[styles.panel, panel, { paddingBottom: bottom + foot }]}>{children}</View>
      </View>
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: { borderTopWidth: 1, borderTopLeftRadius: 28, borderTopRightRadius: 28, paddingHorizontal: 22 },
});
