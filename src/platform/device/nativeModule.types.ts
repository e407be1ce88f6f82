/**
 * Finds one of the app's own native modules by name. Null is a normal answer: a browser has none of them,
 * and an installed app may be older than its scripts.
 */
export type FindNativeModule = <Module extends object>(name: string) => Module | null;

/** What a native module's `addListener` gives back. */
export type NativeSubscription = { remove(): void };
