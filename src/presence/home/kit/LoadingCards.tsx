/*
 * Draws two shimmering blocks that a screen reader meets as one progress bar with the caller's
 * label.
 */
import { View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { radius, space } from '@/design/tokens/dev2Scales';

/** Stands where the cards of people will be. */
export function LoadingCards({ label }: { label: string }) {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel={label} style={{ gap: space.g12 }}>
      <CardShimmer />
      <CardShimmer />
    </View>
  );
}

/**
 * Exported so that a single block can be drawn too.
 */
export const CardShimmer = () => <Shimmer height={80} radius={radius.lg} />;
