import { type AudioRoute, ROUTE_ORDER } from '@/platform/sound/audioRoutes';

const LABELS: Record<AudioRoute, string> = {
  bluetooth: 'Bluetooth',
  wired: 'Headset',
  earpiece: 'Phone',
  speaker: 'Speaker',
};

export const routeLabel = (route: AudioRoute): string => LABELS[route];

/** What the user can choose from. With a headset in, nobody wants the phone at their ear. */
export const routeChoices = (routes: readonly AudioRoute[]): AudioRoute[] =>
  ROUTE_ORDER.filter((route) => routes.includes(route) && !(route === 'earpiece' && routes.includes('wired')));
