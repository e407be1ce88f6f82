/** Fetches new versions of the app. It does not yet. */
export function UpdateSync() {
  return null;
}
