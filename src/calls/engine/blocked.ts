/*
 * Holds the ids of blocked users, fed by one successful read and by each change heard since, and
 * mirrors them into the `shown` store. Until that read succeeds, coming to the front or back
 * online starts another.
 */
import { report } from '@/backend/client/report';
import type { CallStores } from './callStores';
import type { CallWorld } from './callWorld';

/** Whom the user has blocked. A read that failed is made again once the app is in front or online again. */
export function createBlocked(
  world: CallWorld,
  shown: CallStores['blocked'],
  onChange: (userId: string, isBlocked: boolean) => void,
) {
  let blocked: ReadonlySet<string> = new Set();
  let isKnown = false;
  let isOver = false;

  function show(ids: Iterable<string>) {
    blocked = new Set(ids);
    shown.set(blocked);
  }

  async function read() {
    try {
      const ids = await world.blockedUserIds();
      // Of several reads under way the first to succeed counts. After `stop` none does, or it
      // would fill the store again.
      if (isOver || isKnown) return;
      isKnown = true;
      // Somebody blocked while the read was under way is kept: B here and [C] read give B and C.
      show([...blocked, ...ids]);
    } catch (error) {
      report(error, 'call.blocks');
    }
  }

  const releases = [
    world.phone.foreground.onFrontChange((isInFront) => {
      if (isInFront && !isKnown) void read();
    }),
    world.onBackOnline(() => {
      if (!isKnown) void read();
    }),
    world.onBlockChange((userId, isBlocked) => {
      const others = [...blocked].filter((id) => id !== userId);
      show(isBlocked ? [...others, userId] : others);
      onChange(userId, isBlocked);
    }),
  ];
  void read();
  return {
    has: (userId: string): boolean => blocked.has(userId),
    all: (): string[] => [...blocked],
    stop(): void {
      isOver = true;
      for (const release of releases) release();
      shown.set(new Set());
    },
  };
}
