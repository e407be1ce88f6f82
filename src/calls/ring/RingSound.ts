/** Who sounds a ring: the app, the phone's own ring screen, or nobody because it is being answered. */
type RingOwner = 'none' | 'app' | 'native' | 'quiet';

type Hardware<Ring> = {
  startApp(): void;
  stopApp(): void;
  toNative(ring: Ring): void;
  /** The app has taken the ring over. */
  fromNative(ring: Ring): void;
  /** Whether the phone's own ring screen has ended this ring already. */
  over(ringId: string): boolean;
};

/** Sounds the incoming ring wherever the user is. */
export class RingSound<Ring extends { ringId: string }> {
  private ring: Ring | null = null;
  private owner: RingOwner = 'none';
  private answering = false;

  constructor(
    private readonly hw: Hardware<Ring>,
    private readonly onOver: (ring: Ring) => void,
    private screen = false,
  ) {}

  get current(): RingOwner {
    return this.owner;
  }

  start(ring: Ring): void {
    this.stop();
    this.ring = ring;
    this.apply();
  }

  /** The same ring under other details. */
  rename(ring: Ring): void {
    if (this.ring) this.ring = ring;
  }

  stop(): void {
    const { owner } = this;
    this.ring = null;
    this.owner = 'none';
    if (owner === 'app') this.hw.stopApp();
  }

  setOnScreen(on: boolean): void {
    if (on === this.screen) return;
    this.screen = on;
    this.apply();
  }

  setAnswering(on: boolean): void {
    if (on === this.answering) return;
    this.answering = on;
    this.apply();
  }

  private apply() {
    const { ring, owner, hw } = this;
    const wanted = this.answering ? 'quiet' : this.screen ? 'app' : 'native';
    if (!ring || wanted === owner) return;
    if (wanted === 'app' && hw.over(ring.ringId)) {
      this.stop();
      return this.onOver(ring);
    }
    this.owner = wanted;
    if (owner === 'app') hw.stopApp();
    if (wanted === 'native') return hw.toNative(ring);
    hw.fromNative(ring);
    if (wanted === 'app') hw.startApp();
  }
}
