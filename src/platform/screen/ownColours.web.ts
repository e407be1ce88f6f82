/*
 * Exempts views from forced colours. The mode is asked at each call of `onOwnGround`.
 */
import type { OnOwnGround, OwnColours } from './ownColours.types';

export const ownColours = { forcedColorAdjust: 'none' } as object as OwnColours;

export const onOwnGround: OnOwnGround = (backgroundColor) =>
  matchMedia('(forced-colors: active)').matches ? { ...ownColours, backgroundColor } : ownColours;
