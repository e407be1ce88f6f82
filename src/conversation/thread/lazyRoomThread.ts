import { lazy } from 'react';

export const loadRoomThread = () => import('./RoomThread');

/** The chat of a room. It is a file of its own, which loads with the first chat and not when the app starts. */
export const RoomThread = lazy(async () => ({ default: (await loadRoomThread()).RoomThread }));
