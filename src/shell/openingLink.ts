/** Sees every link the system opens the app with, before its screen opens. Each leads to the address it names. */
export function redirectSystemPath({ path }: { path: string; initial: boolean }): string {
  return path;
}
