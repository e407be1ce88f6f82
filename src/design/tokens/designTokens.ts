import { accents, DEFAULT_ACCENT, DEFAULT_COUPLES_ACCENT } from './accents';
import { colours } from './colours';
import { brand, WOOD } from './drawnObjects';
import { aura, callPanel, doodle, doodleDrift, neighbours } from './grounds';
import { MOMENT_GROUNDS } from './momentGrounds';
import { motion } from './motion';
import { rooms, watchRooms } from './rooms';
import { shadow } from './shadows';
import { control, hex, icon, radius, space } from './sizes';
import { tones } from './tones';
import { type } from './typeScale';
import { wash } from './washes';

/** All colours and sizes of the classic design in one record. Screens import what they need from its own file. */
export const designTokens = {
  color: colours,
  accent: { default: DEFAULT_ACCENT, couplesDefault: DEFAULT_COUPLES_ACCENT, ...accents },
  room: rooms,
  watch: watchRooms,
  tone: tones,
  doodle,
  doodleDrift,
  aura: { ...aura, neighbours },
  callPanel,
  wash,
  type,
  space,
  radius,
  hex,
  motion,
  control,
  icon,
  brand,
  wood: WOOD,
  momentGround: Object.fromEntries(MOMENT_GROUNDS.map(({ key, ...ground }) => [key, ground])),
  shadow,
};
