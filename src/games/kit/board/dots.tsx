/*
 * Draws the small round marks that show a seat's colour. SpeakingDot wraps a SeatDot and lays a
 * ring of the same colour with it; both are hidden from screen readers and render nothing without
 * a colour.
 */
import { StyleSheet, View } from 'react-native';
import { SpeakingRing } from '@/calls/kit/SpeakingRing';
import { radius, space } from '@/design/tokens/sizes';
import { ownColours } from '@/platform/screen/ownColours';

type DotProps = { colour: string | null };

/** A seat's colour. */
export function SeatDot({ colour }: DotProps) {
  return colour ? <View aria-hidden style={[styles.dot, { backgroundColor: colour }, ownColours]} /> : null;
}

/** The same, with a ring while that person talks. */
export function SpeakingDot({ colour, speaking }: DotProps & { speaking: boolean }) {
  // SeatDot would return null by itself, but the padded box would still take up room.
  if (!colour) return null;
  return (
    <View aria-hidden style={styles.around}>
      <SeatDot colour={colour} />
      <SpeakingRing on={speaking} colour={colour} radius={radius.full} />
    </View>
  );
}

const styles = StyleSheet.create({
  dot: { width: space[5], height: space[5], borderRadius: radius.full },
  around: { padding: space[2], borderRadius: radius.full, overflow: 'hidden' },
});
