/*
 * Makes icon components from path data, each with a default size of its own. `Play` is written out
 * because it is filled as well as stroked.
 */
import { type IconProps, Drawing } from '../icon';
import * as shapes from '../shapes';

/** Small ones have somewhat thicker lines. */
function mediaIcon(d: string, defaultSize: number) {
  // The default width depends on the size already settled before it: 14 gives 1.6, 22 gives 1.5.
  return function MediaIcon({ size = defaultSize, color, strokeWidth = size < 16 ? 1.6 : 1.5 }: IconProps) {
    return <Drawing d={d} size={size} stroke={color} strokeWidth={strokeWidth} />;
  };
}

export const Page = mediaIcon(shapes.page, 22);
export const SaveDown = mediaIcon(shapes.saveDown, 20);
export const ShareUp = mediaIcon(shapes.shareUp, 20);

export function Play({ size = 22, color }: { size?: number; color: string }) {
  return <Drawing d={shapes.playMark} size={size} fill={color} stroke={color} strokeWidth={1.2} />;
}
