import type { OnOwnGround, OwnColours } from './ownColours.types';

/** A phone replaces none. */
export const ownColours: OwnColours = {};
export const onOwnGround: OnOwnGround = () => ownColours;
