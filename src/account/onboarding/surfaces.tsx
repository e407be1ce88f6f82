import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { Enter } from '@/design/motion/Enter';
import { useObInsets } from './ObStage';

type GlassProps = {
  children?: ReactNode;
  /** Around what it holds; `v` above and below, `h` at the sides. */
  padding?: number | { v: number; h: number };
  /** Drops a shadow. */
  strong?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Holds fields and choices. */
export function ObGlass({ children, padding = 18, strong = false, style }: GlassProps) {
  const { v, h } = typeof padding === 'number' ? { v: padding, h: padding } : padding;
  return (
    <Glass radius={22} blur={50} drop={strong} style={style}>
      <View style={{ paddingVertical: v, paddingHorizontal: h }}>{children}</View>
    </Glass>
  );
}

/** Holds a story's headline and what can be done, at the bottom of the screen. */
export function StoryCard({ children }: { children: ReactNode }) {
  return (
    <Glass radius={30} blur={45} body="bar">
      <View style={styles.story}>{children}</View>
    </Glass>
  );
}

/** A sample of what the app shows, slightly turned. */
export function TiltCard({ children }: { children: ReactNode }) {
  return (
    <Glass radius={22} blur={40} body="bar" drop style={styles.tilted}>
      <View style={styles.tiltedBody}>{children}</View>
    </Glass>
  );
}

type FootProps = {
  children: ReactNode;
  tight?: boolean;
  /** Its place among the blocks that come in one after another. Without one it stands there at once. */
  enter?: number;
};

/** What can be done on a screen, at its bottom. */
export function Foot({ children, tight = false, enter }: FootProps) {
  const { bottom } = useObInsets();
  const place = {
    paddingHorizontal: tight ? 18 : 20,
    paddingBottom: (tight ? 22 : 24) + bottom,
  };
  if (enter === undefined) return <View style={[styles.foot, place]}>{children}</View>;
  return (
    <Enter index={enter} style={[styles.foot, place]}>
      {children}
    </Enter>
  );
}

const styles = StyleSheet.create({
  story: { padding: 20 },
  tilted: { transform: [{ rotate: '-3deg' }] },
  tiltedBody: { padding: 18 },
  foot: { flexGrow: 1, justifyContent: 'flex-end', paddingTop: 16, gap: 10 },
});
