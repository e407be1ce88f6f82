/** Where a call's sound goes, in order of preference. */
export const ROUTE_ORDER = ['bluetooth', 'wired', 'earpiece', 'speaker'] as const;
export type AudioRoute = (typeof ROUTE_ORDER)[number];

export type RouteStatus = {
  /** The routes there are now, in order of preference. */
  routes: AudioRoute[];
  selected: AudioRoute | null;
};

const deviceWords: Record<AudioRoute, string> = {
  bluetooth: 'BLUETOOTH',
  wired: 'WIRED_HEADSET',
  earpiece: 'EARPIECE',
  speaker: 'SPEAKER_PHONE',
};

/** The phone's own word for a route. */
export const nativeRoute = (route: AudioRoute): string => deviceWords[route];

/** Reads what the phone says of its audio devices. What makes no sense counts as no device. */
export function parseRouteStatus(status: unknown): RouteStatus {
  const { availableAudioDeviceList, selectedAudioDevice } = Object(status);
  const words = listOf(availableAudioDeviceList);
  return {
    routes: ROUTE_ORDER.filter((route) => words.includes(deviceWords[route])),
    selected: ROUTE_ORDER.find((route) => deviceWords[route] === selectedAudioDevice) ?? null,
  };
}

/** The list comes as such or as JSON text. */
function listOf(value: unknown): unknown[] {
  if (typeof value !== 'string') return Array.isArray(value) ? value : [];
  try {
    const parsed: unknown = JSON.parse(value);
    return Array.isArray(parsed) ? parsed : [];
  } catch {
    return [];
  }
}
