/*
 * Draws small marks that stand beside or above other content: pills with a dot, the tick for
 * something sent, and a count. The two pills share `DottedPill`, which takes one colour for dot
 * and fill, while the words bring their own. Colours come from the palette at each drawing, so the
 * marks follow the theme.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { radius } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { Badge } from '@/ui/dev2/Badge';
import { GCheck } from './glyphs';

/** How long a code is still good for. */
export function CountdownPill({ children }: { children: ReactNode }) {
  const { accent } = useDev2();
  return (
    <View style={styles.countdown}>
      <DottedPill color={accent.base}>
        <DText s="chip" color={accent.text} tabular style={styles.words}>
          {children}
        </DText>
      </DottedPill>
    </View>
  );
}

/** How many share with the circle. */
export function SharingPill({ children }: { children: ReactNode }) {
  const { success } = useDev2();
  // Dot and fill keep the dark theme's green in both themes; only the words take the current
  // theme's `success`.
  return (
    <DottedPill color={DEV2_BASE.dark.success}>
      <DText s="small" color={success} style={styles.words}>
        {children}
      </DText>
    </DottedPill>
  );
}

/**
 * The fill is the dot's colour at 14%, so one value tints the whole pill.
 */
function DottedPill({ color, children }: { color: string; children: ReactNode }) {
  return (
    <View style={[styles.pill, { backgroundColor: alpha(color, 0.14) }]}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      {children}
    </View>
  );
}

/** Over the words that something was sent. */
export function SentMark() {
  const palette = useDev2();
  // Hidden from screen readers, as the words below already say it.
  return (
    <View aria-hidden style={[styles.sent, { backgroundColor: palette.accent.base, boxShadow: shadow.halo(palette) }]}>
      <GCheck color={palette.onAccent} />
    </View>
  );
}

export function CountBadge({ count }: { count: number }) {
  return <Badge count={count} large />;
}

/**
 * The pill stops at its parent's width and `words` may shrink, so long text wraps beside the dot
 * instead of pushing out.
 */
const styles = StyleSheet.create({
  countdown: { marginTop: 8, alignItems: 'center' },
  pill: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: radius.pill,
  },
  words: { flexShrink: 1 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  sent: {
    width: 60,
    height: 60,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
});
