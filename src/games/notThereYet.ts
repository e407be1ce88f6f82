/** What starts or changes a game that is still to be built. */
export async function notThereYet(): Promise<never> {
  throw new Error("This game isn't there yet.");
}
