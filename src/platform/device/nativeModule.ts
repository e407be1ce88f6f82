/*
 * Looks modules up through Expo, which gives null for a missing one.
 */
import { requireOptionalNativeModule } from 'expo';
import type { FindNativeModule } from './nativeModule.types';

export const findNativeModule: FindNativeModule = (name) => requireOptionalNativeModule(name);
