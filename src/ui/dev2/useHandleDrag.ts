import { useEffect, useState } from 'react';
import { type GestureResponderEvent, type GestureResponderHandlers, PanResponder } from 'react-native';

/** How far a finger moves before it drags, in dp. */
const SLACK = 6;

/** A finger that has rested this long, in ms, throws nothing. */
const REST = 80;

/** Distances are in dp from where the finger went down, speeds in dp a second; both point down. */
type Drag = {
  follow(distance: number): void;
  release(distance: number, speed: number): void;
  /** The system took the finger away. */
  lose(speed: number): void;
};

/** Lets a view be dragged up and down. Taps and swipes to the side stay with whoever else wants them. */
export function useHandleDrag(drag: Drag): GestureResponderHandlers {
  const [{ handlers, tell }] = useState(createHandleDrag);
  useEffect(() => tell(drag));
  return handlers;
}

function createHandleDrag() {
  let drag: Drag | undefined;
  let slack = 0; // what had been moved when the drag began, which the responder leaves out
  let movedAt = 0;
  const speedOf = ({ nativeEvent }: GestureResponderEvent, dpPerMs: number) =>
    nativeEvent.timestamp - movedAt > REST ? 0 : dpPerMs * 1000;
  const { panHandlers } = PanResponder.create({
    onMoveShouldSetPanResponder(_, { dx, dy }) {
      slack = dy;
      return Math.abs(dy) > SLACK && Math.abs(dy) > Math.abs(dx);
    },
    onPanResponderMove({ nativeEvent }, { dy }) {
      movedAt = nativeEvent.timestamp;
      drag?.follow(slack + dy);
    },
    onPanResponderRelease: (event, { dy, vy }) => drag?.release(slack + dy, speedOf(event, vy)),
    onPanResponderTerminate: (event, { vy }) => drag?.lose(speedOf(event, vy)),
  });
  return { handlers: panHandlers, tell: (listener: Drag) => void (drag = listener) };
}
