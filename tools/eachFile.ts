import { afterAll, vi } from 'vitest';

const { waitFor, waitUntil } = vi;
const patiently = (options?: number | { timeout?: number; interval?: number }) =>
  typeof options === 'number' ? options : { timeout: 10_000, ...options };

/** While other tests keep the machine busy, what takes a moment can take longer than the usual second. */
vi.waitFor = (callback, options) => waitFor(callback, patiently(options));
vi.waitUntil = (callback, options) => waitUntil(callback, patiently(options));

/** The next file may run in the same process or page. */
afterAll(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
  vi.useRealTimers();
  vi.restoreAllMocks();
});
