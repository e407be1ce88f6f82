/** Says that a new version is ready. None is fetched yet. */
export function UpdateNote() {
  return null;
}
