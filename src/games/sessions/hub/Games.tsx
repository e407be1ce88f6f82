/** The couple's games and questions. Empty until the app has them. */
export function Games() {
  return null;
}
