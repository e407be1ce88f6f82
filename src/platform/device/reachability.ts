/*
 * Joins the connection a phone reports with a repeated request to an address into one state. The
 * first reading and every change tell what is known at once; unless disconnected, they also start
 * a look, and each look plans the next. A change or a release moves `latest` on, which leaves
 * looks already under way without effect.
 */
import type { NetworkInfo } from './network.types';

const AGAIN_MS = { reached: 60_000, missed: 5_000 };
const PATIENCE_MS = 15_000;

type Connection = {
  isConnected(): Promise<boolean | null>;
  onChange(listener: (connected: boolean | null) => void): () => void;
};

/** Adds to what a phone says of its connection whether an address answers, which is asked again and again. */
export function watchReachability(
  { isConnected, onChange }: Connection,
  probe: string,
  listener: (info: NetworkInfo) => void,
): () => void {
  let info: NetworkInfo | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let latest = 0; // an answer counts only for the connection it was asked over

  function tell(next: NetworkInfo) {
    // Before the first telling `info` is undefined, which equals neither a boolean nor null, so
    // the first state gets through.
    if (info?.connected === next.connected && info.reachable === next.reachable) return;
    info = next;
    listener(next);
  }

  async function look(connected: boolean | null, mine: number) {
    const reachable = await answers(probe);
    if (mine !== latest) return;
    tell({ connected, reachable });
    timer = setTimeout(() => void look(connected, mine), reachable ? AGAIN_MS.reached : AGAIN_MS.missed);
  }

  function changed(connected: boolean | null) {
    clearTimeout(timer);
    const mine = ++latest;
    if (connected === false) return tell({ connected, reachable: false });
    // A repeated report of the same connection keeps the last answer; going from false to true
    // forgets it, so null is told until the new look ends.
    tell({ connected, reachable: info?.connected === connected ? info.reachable : null });
    void look(connected, mine);
  }

  const release = onChange(changed);
  const asked = latest;
  void isConnected()
    .catch(() => null)
    .then((connected) => {
      // A change that came in meanwhile is newer than this reading, which is then dropped.
      if (asked === latest) changed(connected);
    });
  return () => {
    release();
    clearTimeout(timer);
    latest = Infinity;
  };
}

async function answers(address: string): Promise<boolean> {
  const patience = new AbortController();
  // A silent address counts as missed after 15 s and is asked again 5 s later.
  const timer = setTimeout(() => patience.abort(), PATIENCE_MS);
  try {
    return (await fetch(address, { method: 'HEAD', cache: 'no-store', signal: patience.signal })).status < 500;
  } catch {
    return false;
  } finally {
    clearTimeout(timer);
  }
}
