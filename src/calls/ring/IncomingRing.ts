type Hardware<Ring> = { start(ring: Ring): void; stop(): void };

type Limits = {
  /** How long a ring may last. */
  forMs: number;
  /** How long it may stay silent, once it is known to repeat. */
  quietMs: number;
};

type Clock = { now(): number; every(run: () => void, ms: number): unknown; cancel(timer: unknown): void };

const phoneClock: Clock = {
  now: () => Date.now(),
  every: (run, ms) => setInterval(run, ms),
  cancel: (timer) => clearInterval(timer as ReturnType<typeof setInterval>),
};

const CHECK_MS = 1_000;

type Live<Ring> = { value: Ring; began: number; seen: number; repeats: boolean; timer: unknown };

/** The one ring that the phone sounds for. It ends by itself when its caller has fallen silent. */
export class IncomingRing<Ring extends { ringId: string }> {
  private live: Live<Ring> | null = null;

  constructor(
    private readonly hw: Hardware<Ring>,
    private readonly onExpire: (ring: Ring) => void,
    private readonly limits: Limits,
    private readonly clock = phoneClock,
  ) {}

  get current(): Ring | null {
    return this.live?.value ?? null;
  }

  /** Rings for this one instead of any other. One that came by push may take its time until it repeats. */
  take(value: Ring, { awaitRepeat = false } = {}): void {
    this.clear();
    const now = this.clock.now();
    const live: Live<Ring> = { value, began: now, seen: now, repeats: !awaitRepeat, timer: null };
    this.live = live;
    live.timer = this.clock.every(() => this.check(live), CHECK_MS);
    this.hw.start(value);
  }

  /** Whether it is the live ring that has been heard again. */
  heard(ringId: string): boolean {
    return this.live?.value.ringId === ringId && this.adopt(this.live.value);
  }

  /** Goes on under other details. */
  adopt(value: Ring): boolean {
    if (!this.live) return false;
    this.live.value = value;
    this.live.seen = this.clock.now();
    this.live.repeats = true;
    return true;
  }

  /** A phone that sleeps holds back timers, so a ring can outlive its time. */
  stale(): boolean {
    return this.live !== null && this.clock.now() - this.live.seen > this.limits.forMs;
  }

  /** Ends it and answers which it was. */
  clear(): Ring | null {
    const { live } = this;
    if (!live) return null;
    this.live = null;
    this.clock.cancel(live.timer);
    this.hw.stop();
    return live.value;
  }

  private check(live: Live<Ring>) {
    if (live !== this.live) return this.clock.cancel(live.timer);
    const now = this.clock.now();
    const hasFallenSilent = live.repeats && now - live.seen > this.limits.quietMs;
    if (!hasFallenSilent && now - live.began <= this.limits.forMs) return;
    this.clear();
    this.onExpire(live.value);
  }
}
