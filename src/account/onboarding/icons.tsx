/*
 * Makes the line icons from shared shapes, giving lineIcon a size and a stroke width where an icon
 * has its own. Those without a size get it from the place that draws them, or else from what
 * lineIcon falls back on. The eye is put together separately, because its shape depends on a prop.
 */
import { type IconProps, Drawing, lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

export const ObArrow = lineIcon(shapes.arrowRight, { size: 16, strokeWidth: 2 });
export const ObChevronBack = lineIcon(shapes.chevronLeft, { size: 18, strokeWidth: 1.7 });
export const ObMarkDot = lineIcon(shapes.markDot, { size: 36, strokeWidth: 2.2 });
export const ObMail = lineIcon(shapes.envelope, { strokeWidth: 1.7 });
export const ObLock = lineIcon(shapes.padlock, { strokeWidth: 1.7 });
export const ObPin = lineIcon(shapes.pin, { strokeWidth: 1.7 });
export const ObHeart = lineIcon(shapes.heart, { strokeWidth: 1.7 });
export const ObBattery = lineIcon(shapes.battery, { strokeWidth: 1.7 });
export const ObMic = lineIcon(shapes.microphone, { strokeWidth: 1.7 });
export const ObCamera = lineIcon(shapes.camera, { strokeWidth: 1.7 });
export const ObBell = lineIcon(shapes.bell, { strokeWidth: 1.7 });
export const ObShield = lineIcon(shapes.shield, { strokeWidth: 1.7 });
/**
 * No stroke width is set, so callers give one to suit the size, such as 3.2 at 10 and 2.6 at 13.
 */
export const ObTick = lineIcon(shapes.tick, {});
export const ObMinus = lineIcon(shapes.minus, { size: 16, strokeWidth: 1.8 });
export const ObPlus = lineIcon(shapes.plus, { size: 16, strokeWidth: 1.8 });

/** Struck through when `shut`. */
export function ObEye({ size = 18, color, strokeWidth = 1.7, shut }: IconProps & { shut?: boolean }) {
  return <Drawing d={shut ? shapes.eyeShut : shapes.eye} size={size} stroke={color} strokeWidth={strokeWidth} />;
}
