import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BLUR_METHOD, useBlurTarget } from '@/design/theme/BlurStage';
import { BlurView } from '@/platform/blur';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = {
  /** The phone's own way back. */
  onClose: () => void;
  /** What lies over the game. */
  scrim: string;
  /** What a screen reader calls leaving by the scrim; without it the scrim takes no press. */
  scrimLabel?: string;
  /** The ground and the upper edge. */
  panel: ViewStyle;
  /** What stays free below, besides what the phone needs. */
  foot: number;
  children: ReactNode;
};

/** A question over a game, at the foot of the screen. */
export function GameSheet({ onClose, scrim, scrimLabel, panel, foot, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  const ground = useBlurTarget();
  const shade = [StyleSheet.absoluteFill, { backgroundColor: scrim }];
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
      {scrimLabel ? (
        <Pressable accessibilityRole="button" accessibilityLabel={scrimLabel} onPress={onClose} style={shade} />
      ) : (
        <View style={shade} />
      )}
      <View style={styles.room}>
        <View accessibilityViewIsModal style={[styles.panel, panel, { paddingBottom: bottom + foot }]}>
          {children}
        </View>
      </View>
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: { borderTopWidth: 1, borderTopLeftRadius: 28, borderTopRightRadius: 28, paddingHorizontal: 22 },
});
