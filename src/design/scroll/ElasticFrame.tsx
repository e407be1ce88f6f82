import type { ReactNode } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { from0To1 } from '@/within';
import { headerLayer, LAYER } from './layers';
import { type Phase, REFRESH_AT, REFRESH_HOLD } from './pullGesture';
import { TopFade } from './TopFade';
import type { Elastic } from './useElastic';

type Props = {
  elastic: Elastic;
  style?: StyleProp<ViewStyle>;
  /** Hides what has scrolled under the status bar. */
  shield?: boolean;
  children: ReactNode;
};

/** What stands around a scroll view that stretches: the line that a pull uncovers, and the part that moves. */
export function ElasticFrame({ elastic, style, shield = false, children }: Props) {
  return (
    <View {...elastic.touches} collapsable={false} style={[styles.fit, styles.clip, style]}>
      {elastic.canRefresh && <RefreshLine elastic={elastic} />}
      <GestureDetector gesture={elastic.gesture.pan} touchAction="auto">
        <Animated.View collapsable={false} style={[styles.fit, elastic.style]}>
          <GestureDetector gesture={elastic.gesture.native}>{children}</GestureDetector>
        </Animated.View>
      </GestureDetector>
      {shield && <TopShield elastic={elastic} />}
    </View>
  );
}

const labels: Record<Phase, string> = {
  idle: 'Pull to refresh',
  pull: 'Pull to refresh',
  ready: 'Release to refresh',
  busy: 'Refreshing',
};

function RefreshLine({ elastic: { phase, stretch } }: { elastic: Elastic }) {
  const { c } = useTheme();
  const fading = useAnimatedStyle(() => ({ opacity: from0To1(stretch.get() / REFRESH_AT) }));
  return (
    <Animated.View aria-live="polite" style={[styles.line, fading]}>
      {phase === 'busy' && (
        <View aria-hidden>
          <ActivityIndicator size={control.spinner} color={c['text.muted']} />
        </View>
      )}
      <Text variant="meta" color={c['text.muted']}>
        {labels[phase]}
      </Text>
    </Animated.View>
  );
}

function TopShield({ elastic: { offset } }: { elastic: Elastic }) {
  const { page } = useDev2();
  const { top } = useSafeAreaInsets();
  const showing = useAnimatedStyle(() => ({ opacity: offset.get() > 1 ? 1 : 0 }));
  if (top === 0) return null;
  return (
    <Animated.View aria-hidden style={[styles.shield, headerLayer(page, LAYER.shield), { height: top }, showing]}>
      <TopFade top={top} height={space[6]} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  fit: { flexGrow: 1, flexShrink: 1 },
  clip: { overflow: 'hidden' },
  line: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: REFRESH_HOLD,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[4],
    pointerEvents: 'none',
  },
  shield: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
});
