import type { Link } from './link';
import type { SessionCore } from './sessionCore';

const AGAIN_MS = 10_000;
const MOST = 3;
/** Longer than the other side needs for all its tries but one that is lost. */
const WAIT_MS = 35_000;

type Parts = {
  all: ReadonlyMap<string, Link>;
  close(link: Link): void;
  giveUp(link: Link): void;
  /** Somebody whose link was closed doesn't come back. */
  gone(): void;
  hello(device: string): void;
};

/**
 * Begins a link anew that doesn't come up, or that was lost in a group call: a message can get lost, and nobody sends
 * it again. The side that makes the offers does so; the other one only gives up after a while.
 */
export function createRenewal(core: SessionCore, { all, close, giveUp, gone, hello }: Parts) {
  const waits = new Map<string, { tries: number; timer: ReturnType<typeof setTimeout> }>();

  function forget(device: string) {
    clearTimeout(waits.get(device)?.timer);
    waits.delete(device);
  }

  function waitFor(device: string, tries: number, ms: number, late: () => void) {
    forget(device);
    waits.set(device, { tries, timer: setTimeout(late, ms) });
  }

  function begin(device: string) {
    const link = all.get(device);
    const tries = (waits.get(device)?.tries ?? 0) + 1;
    forget(device);
    if (core.isOver() || link?.everUp) return;
    if (tries > MOST) return link ? giveUp(link) : gone();
    if (link) close(link);
    waitFor(device, tries, AGAIN_MS, () => begin(device));
    hello(device);
  }

  return {
    /** Watches whether a new link comes up. */
    expect(link: Link): void {
      const { device, offers } = link;
      if (!offers) waitFor(device, 0, WAIT_MS, () => all.get(device) === link && !link.everUp && giveUp(link));
      else if (!waits.has(device)) waitFor(device, 0, AGAIN_MS, () => begin(device));
    },
    begin,
    forget,
    end(): void {
      for (const device of waits.keys()) forget(device);
    },
  };
}
