/** Whether a ring is for another call than the one that the user is in. */
export const answersBusy = (ringKey: string, callKey: string | null | undefined): boolean =>
  !!callKey && callKey !== ringKey;

/** Why somebody doesn't answer who is in another call. */
export function busyNotice(name: string): string {
  const who = name.trim();
  return who ? `${who} is on another call` : 'They are on another call';
}
