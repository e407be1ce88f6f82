import type { Ground, Service } from '../service';

export function createRest(_ground: Ground): Service {
  return {
    handle: async () => ({ status: 501, body: { message: 'not there yet' } }),
    badToken: (fault) => ({ status: 401, body: { message: fault } }),
  };
}
