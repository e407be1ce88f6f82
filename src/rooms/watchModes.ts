/** Forgets how each room last watched together. Nothing is remembered until the app has a watch room. */
export function forgetModes() {}
