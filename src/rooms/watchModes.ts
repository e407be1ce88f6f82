import { createOwnedStore } from '@/backend/data/owner';

/** Whether somebody watches with the others of a room or on their own. */
export type WatchMode = 'together' | 'alone';

const modes = createOwnedStore(() => new Map<string, WatchMode>());

/** How the user last watched in a room, since the app was started. */
export const modeFor = (roomId: string): WatchMode => modes.get().get(roomId) ?? 'together';

export const rememberMode = (roomId: string, mode: WatchMode): void => void modes.get().set(roomId, mode);

export const forgetModes = (): void => modes.get().clear();
