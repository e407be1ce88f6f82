/** The rings of new moments on the Circles tab. They don't show there yet. */
export function MomentsRow() {
  return null;
}
