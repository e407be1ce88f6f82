import { ELSEWHERE } from './callPhase';
import type { HeardCallSignal, Said } from './callSignal';
import type { Link } from './link';
import { hasFallenSilent } from './liveness';
import type { Links } from './links';
import type { Negotiation } from './negotiation';
import type { createPeek } from './peek';
import type { createRecovery } from './recovery';
import type { SessionCore } from './sessionCore';
import { sayPicture, shownPicture } from './shownPicture';

/** How long a phone waits for a link when another phone of the same person may have the call. */
const TAKEN_WAIT_MS = 2_000;

/** A link older than this wasn't made just now by another phone that answered a little sooner. */
const SETTLED_MS = 5_000;

type Parts = {
  all: ReadonlyMap<string, Link>;
  links: Links;
  negotiation: Negotiation;
  recovery: ReturnType<typeof createRecovery>;
  peek: ReturnType<typeof createPeek>;
  drop(link: Link, reason: string, bye?: boolean): void;
  /** A new link was made. */
  made(link: Link): void;
  /** The other side will make the offer. */
  waiting(): void;
  hello(): void;
  end(reason: string, options?: { bye?: boolean; quiet?: boolean }): void;
};

type Greeting = Extract<HeardCallSignal, { kind: 'hello' | 'hi' }>;

/** Does what the other devices of a call ask for, each in its own name only. */
export function createHearing(core: SessionCore, parts: Parts) {
  const { all, links, negotiation, recovery, peek, drop } = parts;

  /** Somebody says hello from another device. Their old one may be gone, which nobody has noticed yet. */
  async function greetAgain(message: Greeting, old: Link) {
    const isGone = await hasFallenSilent(old);
    if (core.isOver()) return;
    if (isGone) links.close(old);
    greet(message, true);
  }

  function greet(message: Greeting, isSure = false) {
    const { from: device, userId, name, camera, screen = false } = message;
    peek.close(); // the call proper has begun
    if (message.kind === 'hello') {
      // The other device has forgotten its link to this phone. If the link still works, the message is an old one.
      const old = all.get(device);
      if (message.to && old && (!old.everUp || old.recovering)) links.close(old);
      const taken = all.has(device) ? undefined : links.holder({ device, userId, name });
      // An old link may be dead. A newer one is that of another phone that has answered at the same time.
      if (taken?.everUp && !isSure && Date.now() - taken.madeAt > SETTLED_MS) return void greetAgain(message, taken);
      const me = { userId: core.me.userId, name: core.me.name, ...shownPicture(core.state()) };
      const hi: Said = { kind: 'hi', to: device, ...me };
      core.send(taken ? { ...hi, taken: true, by: taken.device } : hi);
    } else if (message.taken) return answeredElsewhere(message.by);

    const before = all.get(device);
    const link = links.to({ device, userId, name }, negotiation);
    if (!link) return;
    show(link, camera, screen);
    if (link === before) {
      if (link.offers) void negotiation.offer(link);
      return;
    }
    parts.made(link);
    if (!link.offers) {
      parts.waiting();
      sayCamera();
    } else void negotiation.offer(link).then(sayCamera);
  }

  function show(link: Link, cameraOn: boolean, sharing: boolean) {
    const { peer } = link;
    if (cameraOn !== peer.cameraOn || sharing !== Boolean(peer.sharing)) links.show(link, { cameraOn, sharing });
  }

  function sayCamera() {
    if (!core.isOver() && !shownPicture(core.state()).camera) sayPicture(core);
  }

  /**
   * Another phone of the same person has the call. Between two people that is certain. In a circle each of the two
   * phones may have been first with somebody, so the one with the lower id stays if it is linked to anybody.
   */
  function answeredElsewhere(by: string | undefined) {
    const { role, mode } = core.state();
    if (role !== 'callee') return;
    const leave = () => parts.end(ELSEWHERE, { bye: all.size > 0, quiet: true });
    if (mode === 'direct' || (by !== undefined && by < core.me.device)) return leave();
    setTimeout(() => {
      if (core.isOver()) return;
      if ([...all.values()].some(({ everUp }) => everUp)) parts.hello();
      else leave();
    }, TAKEN_WAIT_MS);
  }

  function bye({ from, sender, reason }: Extract<HeardCallSignal, { kind: 'bye' }>) {
    if (from === '') {
      for (const link of all.values()) if (link.userId === sender) drop(link, reason, false);
      return;
    }
    const link = all.get(from);
    if (link) return drop(link, reason, false);
    // Whoever is linked goes on talking when another phone of the same person gives up.
    if (core.state().mode === 'group' || sender === core.me.userId || all.size > 0) return;
    parts.end(reason === 'failed' ? 'failed' : 'hung-up', { bye: false });
  }

  return {
    hear(message: HeardCallSignal): void {
      const { from, sender } = message;
      if (from === core.me.device || core.isOver()) return;
      if ('to' in message && message.to && message.to !== core.me.device) return;
      if (message.kind === 'bye') return all.get(from)?.userId === sender || !all.has(from) ? bye(message) : undefined;
      if (!core.local) return;
      if (message.kind === 'hello' || message.kind === 'hi') {
        const isTheirs = message.userId === sender && (all.get(from)?.userId ?? sender) === sender;
        if (isTheirs) greet(message);
        return;
      }
      if (peek.hear(message)) return;

      const link = all.get(from);
      if (!link || link.userId !== sender) return;
      switch (message.kind) {
        case 'camera':
          return show(link, message.on, message.screen ?? false);
        case 'restart':
          return recovery.asked(link);
        case 'offer':
          return void negotiation.hearOffer(link, message);
        case 'answer':
          return void negotiation.hearAnswer(link, message);
        case 'ice':
          return void negotiation.hearCandidate(link, message);
        default:
      }
    },
  };
}
