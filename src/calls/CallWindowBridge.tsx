/** Tells the phone's own call screen of the running call. There is none until the app can call. */
export function CallWindowBridge() {
  return null;
}
