import { timeOf } from '@/backend/models/time';

/** Lines of one sender that are further apart don't stand together. */
const RUN_GAP_MS = 300_000;

export type RunItem = {
  /** The sender's membership, or who they are. */
  sender: string | null;
  at: string;
  /** Whether lines of its kind stand together. */
  joins: boolean;
  /** A day begins right before it. */
  newDay: boolean;
};

/** Which lines begin and end a run of one sender's bubbles. */
export function bubbleRuns(items: readonly RunItem[], gap = RUN_GAP_MS): { first: boolean; last: boolean }[] {
  const firsts = items.map((item, index) => {
    const before = items[index - 1];
    if (!before || !item.joins || !item.sender || item.newDay) return true;
    if (!before.joins || before.sender !== item.sender) return true;
    const apart = timeOf(item.at) - timeOf(before.at);
    return !(apart >= 0 && apart <= gap); // also when a time can't be read
  });
  return firsts.map((first, index) => ({ first, last: firsts[index + 1] ?? true }));
}
