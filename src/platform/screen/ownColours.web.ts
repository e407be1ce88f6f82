import type { OwnColours } from './ownColours.types';

export const ownColours = { forcedColorAdjust: 'none' } as object as OwnColours;
