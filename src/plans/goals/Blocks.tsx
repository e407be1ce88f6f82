/*
 * Draws one shimmering bar for each given size inside a single accessible progress bar, so a
 * screen reader meets one labelled element and not a row of nameless shapes.
 */
import { type DimensionValue, View } from 'react-native';
import { Shimmer } from '@/design/motion';
import { space } from '@/design/tokens/dev2Scales';

type Props = { label: string; blocks: { height: number; width?: DimensionValue }[] };

/** Stand where something is still loading. */
export function Blocks({ label, blocks }: Props) {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel={label} style={{ gap: space.cardGap }}>
      {blocks.map((block, index) => (
        <Shimmer key={index} {...block} />
      ))}
    </View>
  );
}
