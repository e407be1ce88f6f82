import type { FindNativeModule } from './nativeModule.types';

declare global {
  /** Stand-ins for native modules, by name. Tests put them here before the app asks. */
  var velmoraNativeModules: Record<string, object> | undefined;
}

/** A browser has no native modules, only what a test has put in their place. */
export const findNativeModule: FindNativeModule = <Module extends object>(name: string) =>
  (globalThis.velmoraNativeModules?.[name] as Module | undefined) ?? null;
