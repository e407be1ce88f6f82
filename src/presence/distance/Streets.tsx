/*
 * Draws the blocks between the streets as one path over a full-size ground, and then whatever the
 * caller passes in.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { G, Path, Rect } from 'react-native-svg';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { StreetGrid } from './streetPlan';

type Props = {
  plan: StreetGrid;
  width: number;
  height: number;
  /** What runs along the streets, drawn into the same picture. */
  children: ReactNode;
};

/** The ground of the street field. */
export function Streets({ plan: { blocks, angle }, width, height, children }: Props) {
  const { theme, over, raised, pageDeep, tile } = useDev2();
  const isDark = theme === 'dark';
  // The blocks' coordinates start at the middle of the field and turn about it by `angle`. The
  // children stay outside that group, so their paths have to be in plain field coordinates from
  // the top left corner.
  return (
    <View aria-hidden style={styles.ground}>
      <Svg width={width} height={height}>
        <Rect width={width} height={height} fill={isDark ? over(0.11) : raised} />
        <G transform={`translate(${width / 2} ${height / 2}) rotate(${angle})`}>
          <Path d={blocks} fill={isDark ? pageDeep : tile} />
        </G>
        {children}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({ ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
