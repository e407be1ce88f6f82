/*
 * Binds drawings from `../shapes` to a default size and, unless they are solid, a stroke width,
 * and exports each as a component. The makers come from `../icon`; which of them a drawing gets is
 * settled here. All are made once, when the module loads, so an icon stays the same component from
 * render to render. The defaults hold until a caller passes its own, as `AccordionRow` does with
 * its chevron. The double tick alone is written out, since its frame is not square.
 */
import { type IconProps, Drawing, lineIcon, shapeIcon, solidIcon } from '../icon';
import * as shapes from '../shapes';

/**
 * `index.ts` passes the icons on by name, so a new one reaches those who import the kit only when
 * it is added there too.
 */
export const IconHome = shapeIcon(shapes.house, { size: 19, strokeWidth: 1.6 });
export const IconCircles = lineIcon(shapes.waves, { size: 19, strokeWidth: 1.6 });
export const IconBubble = shapeIcon(shapes.roundBubble, { size: 19, strokeWidth: 1.6 });
export const IconHeart = shapeIcon(shapes.heart, { size: 19, strokeWidth: 1.6 });
export const IconPerson = lineIcon(shapes.person, { size: 19, strokeWidth: 1.6 });
export const IconSun = lineIcon(shapes.sun, { size: 21, strokeWidth: 1.7 });
export const IconClose = lineIcon(shapes.cross, { size: 18, strokeWidth: 1.8 });
export const IconBack = lineIcon(shapes.chevronLeft, { size: 20, strokeWidth: 1.7 });
/**
 * `AccordionRow` turns this one by 90 degrees when it opens, so it relies on the drawing pointing
 * to the right. It passes a stroke of 1.7, and the 1.8 here does not reach it.
 */
export const IconChevron = lineIcon(shapes.chevronRight, { size: 16, strokeWidth: 1.8 });
export const IconChevronDown = lineIcon(shapes.chevronDown, { size: 13, strokeWidth: 2 });
export const IconStar = shapeIcon(shapes.star, { size: 17, strokeWidth: 1.6 });
export const IconPlus = lineIcon(shapes.plus, { size: 17, strokeWidth: 1.6 });
export const IconVideo = lineIcon(shapes.videoCamera, { size: 18, strokeWidth: 1.6 });
export const IconPhone = lineIcon(shapes.handset, { size: 18, strokeWidth: 1.6 });
/**
 * The solid icons take a size alone, with no stroke width to choose.
 */
export const IconPlay = solidIcon(shapes.play, { size: 12 });
export const IconPause = solidIcon(shapes.pause, { size: 12 });
export const IconFlame = shapeIcon(shapes.flame, { size: 14, strokeWidth: 1.8 });
export const IconCheck = lineIcon(shapes.tick, { size: 13, strokeWidth: 2.6 });
export const IconCamera = lineIcon(shapes.camera, { size: 19, strokeWidth: 1.6 });
export const IconMic = lineIcon(shapes.microphone, { size: 19, strokeWidth: 1.8 });
export const IconMap = lineIcon(shapes.foldedMap, { size: 18, strokeWidth: 1.6 });
export const IconKey = lineIcon(shapes.key, { size: 17, strokeWidth: 1.6 });
export const IconEye = lineIcon(shapes.eye, { size: 18, strokeWidth: 1.6 });
export const IconMoon = lineIcon(shapes.moon, { size: 18, strokeWidth: 1.6 });
export const IconBell = lineIcon(shapes.bell, { size: 17, strokeWidth: 1.6 });
export const IconLock = lineIcon(shapes.padlock, { size: 17, strokeWidth: 1.6 });
export const IconSend = lineIcon(shapes.paperPlane, { size: 17, strokeWidth: 1.6 });
export const IconGear = lineIcon(shapes.cog, { size: 18, strokeWidth: 1.6 });
export const IconChat = lineIcon(shapes.letterT, { size: 13, strokeWidth: 1.6 });
export const IconSpeaker = lineIcon(shapes.loudspeaker, { size: 21, strokeWidth: 1.6 });
export const IconSpeakerOff = lineIcon(shapes.loudspeakerOff, { size: 21, strokeWidth: 1.6 });
export const IconFlip = lineIcon(shapes.cameraFlip, { size: 21, strokeWidth: 1.6 });
export const IconMore = solidIcon(shapes.dotsAcross, { size: 21 });
export const IconHangUp = lineIcon(shapes.handsetDown, { size: 26, strokeWidth: 1.8 });
export const IconMicOff = lineIcon(shapes.microphoneOff, { size: 21, strokeWidth: 1.6 });
export const IconShareUp = lineIcon(shapes.shareUp, { size: 17, strokeWidth: 1.7 });
export const IconCopy = lineIcon(shapes.copy, { size: 17, strokeWidth: 1.7 });
export const IconScan = lineIcon(shapes.scanFrame, { size: 20, strokeWidth: 1.7 });
export const IconEnterCode = lineIcon(shapes.codeField, { size: 20, strokeWidth: 1.7 });
export const IconJoin = lineIcon(shapes.personPlus, { size: 20, strokeWidth: 1.7 });
export const IconQr = lineIcon(shapes.qrCode, { size: 20, strokeWidth: 1.7 });
export const IconWifiOff = lineIcon(shapes.wirelessOff, { size: 18, strokeWidth: 1.7 });

/** Read by everybody. It has a frame of its own, wider than it is high. */
export function IconDoubleTick({ size = 14, color, strokeWidth = 1.6 }: IconProps) {
  // `size` is the width here, and the height follows from it: 14 gives 8.4. The frame goes in
  // whole, so both change together when a caller passes another size.
  const frame = { size, height: size * 0.6, viewBox: '0 0 16 10' };
  return <Drawing d={shapes.doubleTick} {...frame} stroke={color} strokeWidth={strokeWidth} />;
}
