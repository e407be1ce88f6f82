import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';

type Props = { layout: 'audio' | 'video'; style?: StyleProp<ViewStyle>; children: ReactNode };

/**
 * Fades from one layout of a call to the other; the first is there at once. What fades is a cover, for a phone draws
 * pictures of people beneath everything else, where nothing can fade.
 */
export function LayoutFade({ layout, style, children }: Props) {
  const { c } = useTheme();
  const still = useStill();
  const [first] = useState(layout);
  const [hasChanged, setHasChanged] = useState(false);
  if (layout !== first && !hasChanged) setHasChanged(true);
  return (
    <View style={[styles.whole, { backgroundColor: c['bg.page'] }]}>
      <View key={layout} style={[styles.whole, style]}>
        {children}
      </View>
      {hasChanged && !still && <Cover key={`over ${layout}`} colour={c['bg.page']} />}
    </View>
  );
}

function Cover({ colour }: { colour: string }) {
  const cover = useSharedValue(1);
  useEffect(() => cover.set(timing(0, motion.standard)), [cover]);
  const fading = useAnimatedStyle(() => ({ opacity: cover.get() }));
  return <Animated.View aria-hidden style={[styles.cover, { backgroundColor: colour }, fading]} />;
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
