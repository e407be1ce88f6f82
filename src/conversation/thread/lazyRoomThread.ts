import { lazyPart } from '@/ui/parts/lazyPart';

export const loadRoomThread = () => import('./RoomThread');

/** The chat of a room. It is a file of its own, which loads with the first chat and not when the app starts. */
export const RoomThread = lazyPart(async () => ({ default: (await loadRoomThread()).RoomThread }));
