import { type ReactNode, type RefObject, createContext, useContext, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { BlurTargetView } from '@/platform/pictures/blur';

/** What every blur view passes together with its target. Phones below system level 31 draw a plain tint instead. */
export const BLUR_METHOD = 'dimezisBlurViewSdk31Plus';

type BlurTarget = RefObject<View | null>;

const TargetContext = createContext<BlurTarget | null>(null);

type Props = {
  /** Drawn behind the children, and the only thing that the blur views among them blur. */
  ground?: ReactNode;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A screen's frame, whose ground shines blurred through the glass above it. */
export function BlurStage({ ground, children, style }: Props) {
  const target = useRef<View>(null);
  return (
    <View style={[styles.stage, style]}>
      <BlurTargetView ref={target} style={styles.ground}>
        {ground}
      </BlurTargetView>
      <TargetContext value={target}>{children}</TargetContext>
    </View>
  );
}

/** The ground to blur, or none outside every stage. */
export function useBlurTarget(): BlurTarget | null {
  return useContext(TargetContext);
}

const styles = StyleSheet.create({ stage: { flex: 1 }, ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
