import type { DragScrolls, DragSelects, DropPress, FollowTouches } from './drag.types';

export const dragScrolls: DragScrolls = true;

export const dragSelects: DragSelects = () => {
  'worklet';
  return false; // a long press does
};

export const dropPress: DropPress = () => {
  'worklet'; // the phone takes the touch away from a button as soon as a drag begins
};

export const followTouches: FollowTouches = () => ({});
