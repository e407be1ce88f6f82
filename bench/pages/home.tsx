import type { FakeMember } from '@/presence/home/home.fake';
import { median } from '../timing';

/** What React tells of a component that it has drawn. */
type Fiber = { tag: number; flags: number; child: Fiber | null; sibling: Fiber | null; alternate: Fiber | null };

/** Functions and classes, with what wraps them. */
const COMPONENTS = [0, 1, 11, 14, 15];
const HAS_RUN = 1;

let drawn = 0;

function count(fiber: Fiber) {
  if (COMPONENTS.includes(fiber.tag) && fiber.flags & HAS_RUN) drawn++;
  if (fiber.child === fiber.alternate?.child) return; // nothing below it was touched
  for (let child = fiber.child; child; child = child.sibling) count(child);
}

/** How many components the home tab draws again when one member of a circle changes: of twelve, and of two. */
export async function measure() {
  Object.assign(globalThis, {
    __REACT_DEVTOOLS_GLOBAL_HOOK__: {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot: (_: number, { current }: { current: Fiber }) => count(current),
      onCommitFiberUnmount() {},
    },
  });
  const { fakeRoom, HomeStage } = await import('@/presence/home/home.fake'); // React looks for the hook when it loads
  const { HomeTab } = await import('@/presence/home/HomeTab');
  const { markLedgerStale } = await import('@/rooms/ledger/staleLedgers');
  const { show } = await import('@/testing/stage');
  const rest = () => new Promise((done) => setTimeout(done, 800));

  async function drawnAgainOf(people: number) {
    const circle = fakeRoom(1, 'Family');
    const others = Array.from({ length: people - 1 }, (_, i): FakeMember => ({ name: `Person ${i}`, tone: 'sage' }));
    const release = show(
      <HomeStage rooms={[circle]} members={{ [circle.id]: others }}>
        <HomeTab />
      </HomeStage>,
    );
    const counts: number[] = [];
    for (const activity of ['gym', 'eating', 'out', 'gym', 'resting', 'eating', 'gym']) {
      await rest();
      drawn = 0;
      others[0] = { name: 'Person 0', tone: 'sage', activity };
      markLedgerStale();
      await rest();
      counts.push(drawn);
    }
    if (!document.body.textContent?.includes('At the gym')) throw new Error('The changes do not show');
    release();
    return median(counts);
  }
  return { twelve: await drawnAgainOf(12), two: await drawnAgainOf(2) };
}
