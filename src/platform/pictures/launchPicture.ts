import type { LaunchPicture } from './launchPicture.types';

/** A phone's own splash screen stands still, and goes before the app's begins. */
export const launchPicture: LaunchPicture = { isThere: false, age: () => 0, moveTo() {}, remove() {} };
