import { BackendError } from '@/backend/client/ask';

const failedWith = (error: unknown, ...codes: string[]): boolean =>
  error instanceof BackendError && codes.includes(error.code);

/** Whether the backend lacks the procedure, as one does that is older than the app. */
export const lacksProcedure = (error: unknown): boolean => failedWith(error, 'PGRST202', '42883');

export const lacksColumn = (error: unknown): boolean => failedWith(error, '42703');

/** Whether it lacks anything that was asked for: a table, a procedure or a column. */
export const lacksFeature = (error: unknown): boolean =>
  lacksProcedure(error) || lacksColumn(error) || failedWith(error, '42P01', 'PGRST205');

/** Whether it holds a row with this id already. */
export const isTaken = (error: unknown): boolean => failedWith(error, '23505');
