import { callIdentity, isPushRingId } from './ringPush';

export const FINISHED_FOR_MS = 5 * 60_000;
const IDENTITY_FOR_MS = 45_000; // soon enough for the same person to call again

type Identity = { userId: string; callKey: string };

/** Rings that have ended, so that a late or repeated push doesn't ring again. */
export class FinishedRings {
  /** When each ring id and call identity is forgotten. */
  private readonly ids = new Map<string, number>();

  constructor(
    private readonly now: () => number = Date.now,
    private readonly forMs = FINISHED_FOR_MS,
  ) {}

  /** The identity counts for a ring whose id was made from a push: the same ring can come again under its own id. */
  finish(ringId: string, identity?: Identity, identityMs = IDENTITY_FOR_MS): void {
    this.sweep();
    this.ids.set(ringId, this.now() + this.forMs);
    if (identity && isPushRingId(ringId)) {
      this.ids.set(callIdentity(identity.userId, identity.callKey), this.now() + identityMs);
    }
  }

  /**
   * Notes that the caller has taken a ring back, perhaps before it came. That ends no ring of anybody else: everybody in a
   * room knows the ids of its rings.
   */
  cancel(ringId: string, userId: string): void {
    this.sweep();
    this.ids.set(callIdentity(userId, ringId), this.now() + this.forMs);
  }

  has(ringId: string, identity?: Identity): boolean {
    this.sweep();
    if (this.ids.has(ringId)) return true;
    return !!identity && [identity.callKey, ringId].some((key) => this.ids.has(callIdentity(identity.userId, key)));
  }

  get size(): number {
    this.sweep();
    return this.ids.size;
  }

  sweep(): void {
    const now = this.now();
    for (const [id, until] of this.ids) if (until <= now) this.ids.delete(id);
  }
}

/** Those of this run of the app. Rings that are declined without a screen count too. */
export const finishedRings = new FinishedRings();
