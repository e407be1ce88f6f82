import { UUID } from './ringPush';

/** An id of the backend, or null. */
export const idOf = (value: unknown): string | null => (typeof value === 'string' && UUID.test(value) ? value : null);
