/** Writes where and how the user is. Nothing is written until the app shares presence. */
export function BeaconSync() {
  return null;
}
