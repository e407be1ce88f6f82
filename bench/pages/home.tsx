/*
 * Counts what the home tab draws when one member's activity changes, in a circle of twelve and in
 * one of two. If the two numbers are close, the cost doesn't grow with the circle. The app's
 * modules are imported only after `countDrawn` has set its hook, as React must find it when it
 * loads.
 */
import type { FakeMember } from '@/presence/home/home.fake';
import { median } from '../timing';
import { countDrawn } from './countDrawn';

/** How many components the home tab draws again when one member of a circle changes: of twelve, and of two. */
export async function measure() {
  const drawnIn = countDrawn();
  const { fakeRoom, HomeStage } = await import('@/presence/home/home.fake');
  const { HomeTab } = await import('@/presence/home/HomeTab');
  const { markLedgerStale } = await import('@/rooms/ledger/staleLedgers');
  const { show } = await import('@/testing/stage');
  const rest = () => new Promise<void>((done) => setTimeout(done, 800));

  async function drawnAgainOf(people: number) {
    const circle = fakeRoom(1, 'Family');
    const others = Array.from({ length: people - 1 }, (_, i): FakeMember => ({ name: `Person ${i}`, tone: 'sage' }));
    const release = show(
      <HomeStage rooms={[circle]} members={{ [circle.id]: others }}>
        <HomeTab />
      </HomeStage>,
    );
    const counts: number[] = [];
    // No two neighbours are alike, so each step is a real change. The check after the loop relies
    // on the last one being `gym`.
    for (const activity of ['gym', 'eating', 'out', 'gym', 'resting', 'eating', 'gym']) {
      // Lets earlier drawing settle, so that it isn't counted with this change.
      await rest();
      const change = () => {
        // The stage holds this same array, so the member is replaced in place.
        others[0] = { name: 'Person 0', tone: 'sage', activity };
        markLedgerStale();
        return rest();
      };
      counts.push(await drawnIn(change));
    }
    if (!document.body.textContent?.includes('At the gym')) throw new Error('The changes do not show');
    release();
    return median(counts);
  }
  return { twelve: await drawnAgainOf(12), two: await drawnAgainOf(2) };
}
