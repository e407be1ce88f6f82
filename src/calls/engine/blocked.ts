import { report } from '@/backend/client/report';
import type { CallWorld } from './callWorld';

/** Whom the user has blocked. A read that failed is made again when the app next comes to the front. */
export function createBlocked(world: CallWorld, onBlocked: (userId: string) => void) {
  const blocked = new Set<string>();
  let isKnown = false;
  let isOver = false;

  async function read() {
    try {
      const ids = await world.blockedUserIds();
      if (isOver || isKnown) return;
      isKnown = true;
      for (const id of ids) blocked.add(id);
    } catch (error) {
      report(error, 'call.blocks');
    }
  }

  const releases = [
    world.phone.foreground.onFrontChange((isInFront) => {
      if (isInFront && !isKnown) void read();
    }),
    world.onBlockChange((userId, isBlocked) => {
      if (!isBlocked) return void blocked.delete(userId);
      blocked.add(userId);
      onBlocked(userId);
    }),
  ];
  void read();
  return {
    has: (userId: string): boolean => blocked.has(userId),
    all: (): string[] => [...blocked],
    stop(): void {
      isOver = true;
      for (const release of releases) release();
    },
  };
}
