import { lazyPart } from '@/ui/parts/lazyPart';

let chat: { default: typeof import('./RoomThread').RoomThread } | undefined;

export const loadRoomThread = async () => (chat ??= { default: (await import('./RoomThread')).RoomThread });

/** The chat of a room. It is a file of its own, which loads once home is there and not when the app starts. */
export const RoomThread = lazyPart(loadRoomThread, () => chat);
