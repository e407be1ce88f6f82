import type { Cursor } from '@/backend/models/cursor';

/** How far one member has received and read a room. */
export type RoomReceipt = { userId: string; delivered: Cursor | null; read: Cursor | null };
