import { backoffMs } from '@/backoff';

/**
 * Loads a piece of the app, and tries again until that succeeds. For what stands around all screens: without a network,
 * or with a newer build on the server, it is missing for a while and takes nothing else along.
 */
export async function untilLoaded<T>(load: () => Promise<T>): Promise<T> {
  for (let tries = 1; ; tries++) {
    try {
      return await load();
    } catch {
      await new Promise((resolve) => setTimeout(resolve, backoffMs(tries)));
    }
  }
}
