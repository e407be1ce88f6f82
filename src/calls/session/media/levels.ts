import type { SessionCore } from '../sessionCore';

/** Follows who speaks while anybody can see it. */
export type Levels = {
  /** Begins with the first connection. */
  watch(): void;
  /** The call shows in the small window over other apps. */
  setInWindow(on: boolean): void;
  /** This phone's user can't be heard from now on. */
  silenceSelf(): void;
  end(): void;
};

export function createLevels(_core: SessionCore): Levels {
  return { watch: () => {}, setInWindow: () => {}, silenceSelf: () => {}, end: () => {} };
}
