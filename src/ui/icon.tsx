import type { ComponentType } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Path } from 'react-native-svg';

type Sizes = {
  size: number;
  /** In the icon's own box, 24 wide, so that lines grow with the size. */
  strokeWidth: number;
};

/** Without a colour nothing would show. */
export type IconProps = Partial<Sizes> & { color: string };

/** What buttons, rows and tiles take, to draw it in their own colour and size. */
export type Icon = ComponentType<IconProps>;

/** What has a default may be left out, and the rest may not. */
type Asked<Defaults> = { color: string } & Partial<Sizes> & Omit<Sizes, keyof Defaults>;

export function lineIcon<Defaults extends Partial<Sizes>>(d: string, defaults: Defaults) {
  return function LineIcon({ size = defaults.size, strokeWidth = defaults.strokeWidth, color }: Asked<Defaults>) {
    return <Drawing d={d} size={size} stroke={color} strokeWidth={strokeWidth} />;
  };
}

/** Its outline can be filled. */
export function shapeIcon(d: string, defaults: Sizes) {
  return function ShapeIcon({
    size = defaults.size,
    strokeWidth = defaults.strokeWidth,
    color,
    fill,
  }: IconProps & { fill?: string }) {
    return <Drawing d={d} size={size} stroke={color} strokeWidth={strokeWidth} fill={fill} />;
  };
}

/** An area without lines. */
export function solidIcon(d: string, defaults: { size: number }) {
  return function SolidIcon({ size = defaults.size, color }: { size?: number; color: string }) {
    return <Drawing d={d} size={size} fill={color} />;
  };
}

type DrawingProps = {
  d: string;
  /** The width. */
  size?: number;
  height?: number;
  viewBox?: string;
  stroke?: string;
  strokeWidth?: number;
  fill?: string;
};

/** Only a picture: the control around it carries the label. */
export function Drawing({ d, size, height = size, viewBox = '0 0 24 24', fill = 'none', ...line }: DrawingProps) {
  return (
    <Svg width={size} height={height} viewBox={viewBox} aria-hidden style={[styles.drawing]}>
      <Path d={d} fill={fill} strokeLinecap="round" strokeLinejoin="round" {...line} />
    </Svg>
  );
}

const styles = StyleSheet.create({ drawing: { flexShrink: 0 } }); // beside a long text a browser would squeeze it
