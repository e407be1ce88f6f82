import type { ViewProps } from 'react-native';

/** Steps of a pull, each given how far the finger has moved down since it touched the screen, in dp. */
export type Pull = { begin(distance: number): void; move(distance: number): void; end(): void };

// All but `FollowTouches` also run on the interface thread.

/** Whether a drag also scrolls what is under it. */
export type DragScrolls = boolean;

/** Whether a drag that begins at this place of the window belongs to what is there, and moves nothing around it. */
export type DragStays = (x: number, y: number) => boolean;

/** Called when a drag ends that has moved something: what it ends on is not pressed. */
export type DropPress = () => void;

/** For a view around a scroll view: lets a pull follow the fingers that scroll, of which gestures hear nothing. */
export type FollowTouches = (pull: Pull) => Pick<ViewProps, 'onTouchStart'>;
