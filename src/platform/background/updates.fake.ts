import { createListeners } from '@/listeners';
import type { Updates } from './updates.types';

/**
 * Updates for tests. None is there until a test says so in `service`, where it can also have a step wait or fail; `calls`
 * names what the app did, in order.
 */
export function fakeUpdates() {
  const listeners = createListeners();
  const calls: ('check' | 'fetch' | 'restart')[] = [];
  let isPending = false;
  const service = { check: async () => false, fetch: async () => {}, restart: async () => {} };
  const module: Updates = {
    isEnabled: true,
    check() {
      calls.push('check');
      return service.check();
    },
    async fetch() {
      calls.push('fetch');
      await service.fetch();
      isPending = true;
      listeners.tell();
    },
    isPending: () => isPending,
    onPending: listeners.add,
    restart() {
      calls.push('restart');
      return service.restart();
    },
  };
  return { module, service, calls };
}
