import { clearings, losses } from './leaving';

const screens: (() => Promise<unknown>)[] = [];

/** Names the screen that a sign-out leads to. The route tree stands above everything, so it can't be named here. */
export const leadsTo = (screen: () => Promise<unknown>) => void screens.push(screen);

/**
 * A page loads its screens when they open, but signing out has to work without a network: it asks, it wipes, and it leads
 * on.
 */
export function loadWayOut() {
  for (const load of [...clearings, ...losses, ...screens]) load().catch(() => {});
}
