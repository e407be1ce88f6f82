/*
 * Draws what a screen says beside its content: that it is loading, that something failed, or a
 * quiet remark.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useCouplesInk } from './couplesInk';

/** Stands where a screen is still loading. */
export function RoomSkeleton({ rows = 3, label }: { rows?: number; label: string }) {
  // To a screen reader this is one element, known by its label; the bars are hidden so that they
  // aren't met one by one. The first bar is higher than the rest: three rows take 96 + 56 + 56 and
  // two gaps of 10, 228 in all.
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel={label}>
      <View aria-hidden style={styles.rows}>
        {Array.from({ length: rows }, (_, i) => (
          <Shimmer key={i} height={i === 0 ? 96 : 56} radius={radius.lg} />
        ))}
      </View>
    </View>
  );
}

/** What went wrong, said at once. */
export function RoomError({ children }: { children: ReactNode }) {
  const { leave } = useCouplesInk();
  return (
    <DText s="body.sm" color={leave} aria-live="assertive">
      {children}
    </DText>
  );
}

type NoteProps = { children: ReactNode; center?: boolean; faint?: boolean };

/**
 * The prop is renamed here because the palette has a colour called `faint`, which is needed under
 * that name below.
 */
export function RoomNote({ children, center = false, faint: isFaint = false }: NoteProps) {
  const { faint, muted } = useDev2();
  return (
    <DText s="body.sm" color={isFaint ? faint : muted} style={center && styles.centred}>
      {children}
    </DText>
  );
}

const styles = StyleSheet.create({ rows: { gap: 10 }, centred: { textAlign: 'center' } });
