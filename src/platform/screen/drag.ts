import type { DragScrolls, DragStays, DropPress, FollowTouches } from './drag.types';

export const dragScrolls: DragScrolls = true;

export const dragStays: DragStays = () => {
  'worklet';
  return false; // a long press selects text, and of two gestures the inner one wins
};

export const dropPress: DropPress = () => {
  'worklet'; // the phone takes the touch away from a button as soon as a drag begins
};

export const followTouches: FollowTouches = () => ({});
