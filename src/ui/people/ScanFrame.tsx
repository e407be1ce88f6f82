/*
 * Draws a rounded frame of fixed height with a viewfinder laid over its child. Without a child the
 * frame shows stripes instead. The viewfinder is decoration: it is hidden from screen readers and
 * takes no touches, so these reach the child below it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

/** Where a code is scanned. The child is the camera's view, which fills the frame. */
export function ScanFrame({ children }: { children?: ReactNode }) {
  // The viewfinder is drawn after the child and so lies on top. The frame clips what overflows,
  // which gives the child rounded corners as well.
  const palette = useDev2();
  return (
    <View
      style={[
        styles.frame,
        { backgroundColor: palette.raised2 },
        !children && backgroundImage(gradient.stripes(palette), 28.3),
      ]}
    >
      {children}
      <Viewfinder />
    </View>
  );
}

function Viewfinder() {
  const { accent, accentA } = useDev2();
  // The accent at zero opacity, so that the line fades out at both ends without a change of hue.
  const ends = accentA(0);
  const line = backgroundImage(`linear-gradient(90deg, ${ends}, ${accent.base}, ${ends})`);
  return (
    <View aria-hidden style={styles.cover}>
      <View style={styles.viewfinder}>
        {[styles.topLeft, styles.topRight, styles.bottomLeft, styles.bottomRight].map((corner, i) => (
          <View key={i} style={[styles.corner, corner, { borderColor: accent.base }]} />
        ))}
        <View style={[styles.line, line, { boxShadow: `0 0 12px ${accentA(0.5)}` }]} />
      </View>
    </View>
  );
}

/**
 * Shared by the four corners, each of which draws just its two outer borders and rounds the angle
 * between them.
 */
const EDGE = 3;
const ROUND = 22;

/**
 * The line is centred by numbers: in a viewfinder 220 high, a line of 2 leaves 218, half of which
 * is its top of 109. Change these together.
 */
const styles = StyleSheet.create({
  frame: { height: 470, borderRadius: radius.lg, overflow: 'hidden' },
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  viewfinder: { width: 220, height: 220 },
  corner: { position: 'absolute', width: 44, height: 44 },
  topLeft: { top: 0, left: 0, borderTopWidth: EDGE, borderLeftWidth: EDGE, borderTopLeftRadius: ROUND },
  topRight: { top: 0, right: 0, borderTopWidth: EDGE, borderRightWidth: EDGE, borderTopRightRadius: ROUND },
  bottomLeft: { bottom: 0, left: 0, borderBottomWidth: EDGE, borderLeftWidth: EDGE, borderBottomLeftRadius: ROUND },
  bottomRight: { bottom: 0, right: 0, borderBottomWidth: EDGE, borderRightWidth: EDGE, borderBottomRightRadius: ROUND },
  line: { position: 'absolute', top: 109, left: 14, right: 14, height: 2 },
});
