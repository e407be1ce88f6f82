import type { OnOwnGround, OwnColours } from './ownColours.types';

/** A phone doesn't replace the app's colours. */
export const ownColours: OwnColours = {};
export const onOwnGround: OnOwnGround = () => ownColours;
