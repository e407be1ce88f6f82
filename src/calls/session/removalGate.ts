export const REMOVAL_WAIT_MS = 3_000;

/** Keeps a new channel waiting while an older one of its name is being removed: the client can't hold both. */
export class RemovalGate {
  private readonly pending = new Map<string, Promise<void>>();

  /** Settles with the removal, also with one that fails. */
  removing(name: string, removal: PromiseLike<unknown>): Promise<void> {
    const settled = Promise.resolve(removal).then(
      () => {},
      () => {},
    );
    const done = settled.then(() => {
      if (this.pending.get(name) === done) this.pending.delete(name);
    });
    this.pending.set(name, done);
    return done;
  }

  isRemoving(name: string): boolean {
    return this.pending.has(name);
  }

  /** Settles when nothing of that name is being removed, or when that takes too long. */
  async settled(name: string, longest = REMOVAL_WAIT_MS): Promise<void> {
    const removal = this.pending.get(name);
    if (!removal) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    await Promise.race([removal, new Promise<void>((resolve) => (timer = setTimeout(resolve, longest)))]);
    clearTimeout(timer);
  }
}
