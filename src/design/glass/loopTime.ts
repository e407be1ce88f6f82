/** The time in a loop some ms later. Both times and the period are in seconds. */
export function loopTime(t: number, dtMs: number, period: number): number {
  'worklet';
  const next = t + dtMs / 1000;
  return next >= period ? next % period : next;
}
