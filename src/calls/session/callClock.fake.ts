import { afterEach, beforeEach, vi } from 'vitest';

/** Runs each test of a file on a clock that stands still, and keeps what calls write down to itself. */
export function onCallClock() {
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockReturnValue();
    vi.spyOn(console, 'log').mockReturnValue();
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}

export const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
