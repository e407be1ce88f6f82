import { idOf } from '@/backend/models/fields';

/** Whether the id is one that the backend gives; for any other nothing is read, sent or followed. */
export const isRealRoom = (id: string | null | undefined): id is string => idOf(id) !== null;
