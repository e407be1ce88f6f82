import type { CallRoad } from './callRoad';
import { isUp, type Link } from './link';
import type { Links } from './links';
import type { Negotiation } from './negotiation';
import { callReconnecting, RECOVER_TICK_MS, recoverStep } from './recoverRules';
import type { SessionCore } from './sessionCore';
import { sayPicture } from './shownPicture';

/** A second request to restart within this time was meant for the same loss. */
const RESTART_AGAIN_MS = 1_000;

type Parts = {
  links: Links;
  all: ReadonlyMap<string, Link>;
  negotiation: Negotiation;
  road: CallRoad;
  giveUp(link: Link): void;
};

/** Keeps a call over a change of network or a short loss of the way between two phones. */
export function createRecovery(core: SessionCore, { links, all, negotiation, road, giveUp }: Parts) {
  /** Shows whether anybody can still be heard. */
  function publish() {
    const links = [...all.values()].map(({ everUp, recovering }) => ({ everUp, recovering: recovering !== null }));
    const reconnecting = callReconnecting(links);
    if (!core.isOver() && reconnecting !== Boolean(core.state().reconnecting)) core.set({ reconnecting });
  }

  function renew(link: Link) {
    if (link.offers) void negotiation.restart(link);
    else core.send({ kind: 'restart', to: link.device });
  }

  function end(link: Link) {
    if (!link.recovering) return;
    clearInterval(link.recovering.tick);
    link.recovering = null;
    links.show(link, { reconnecting: false });
    publish();
    sayPicture(core); // the other side may have missed a change
  }

  function look(link: Link) {
    const { recovering, offers, everUp } = link;
    if (!recovering || core.isOver()) return;
    if (isUp(link)) return end(link);
    const now = Date.now();
    // The phone's clock has been put back, perhaps by hours: the time to recover begins anew.
    if (now < recovering.since) Object.assign(recovering, { since: now, lastTry: null });
    const { since, lastTry } = recovering;
    const step = recoverStep({ now, since, lastTry, offers, everUp });
    if (step === 'give-up') return giveUp(link);
    if (step === 'wait') return;
    recovering.lastTry = now;
    renew(link);
  }

  return {
    publish,
    end,

    begin(link: Link): void {
      if (link.recovering || core.isOver()) return;
      road.checkRealtime();
      void road.prefetchRelays(); // those that the call began with may have run out
      const tick = setInterval(() => look(link), RECOVER_TICK_MS);
      link.recovering = { since: Date.now(), lastTry: null, tick };
      links.show(link, { reconnecting: true });
      publish();
      look(link);
    },

    /** The other side asks for a restart, because only this one can begin it. */
    asked(link: Link): void {
      if (link.offers && Date.now() - link.restartedAt > RESTART_AGAIN_MS) void negotiation.restart(link);
    },

    /** The phone has a network again, perhaps another one. */
    networkChanged(): void {
      if (core.state().phase !== 'connected') return;
      road.checkRealtime();
      for (const link of all.values()) if (link.everUp) renew(link);
    },
  };
}
