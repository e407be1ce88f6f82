/** Asks to let the app ring while it is closed. It does not ask until the app can call. */
export function StayReachablePrompt() {
  return null;
}
