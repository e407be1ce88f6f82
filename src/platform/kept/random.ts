import { getRandomValues, randomUUID } from 'expo-crypto';
import type { Random } from './random.types';

/** Not the library's `getRandomBytes`, which falls back to guessable numbers in development builds. */
export const randomBytes: Random['randomBytes'] = (count) => getRandomValues(new Uint8Array(count));
export const uuid: Random['uuid'] = () => randomUUID();
