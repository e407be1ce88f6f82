import type { Fix, Location, Place, Point, UpdateSettings } from './location.types';
import { findNativeModule } from '../device/nativeModule.web';
import { deliver, tasks } from '../background/tasks.web';

/** Pages have no access to place names. A test may put a "Geocoder" among the native modules. */
type Geocoder = { placeAt(point: Point): Promise<Place | null> };

let newest: Fix | null = null;
const watches = new Map<string, number>();

function keep({ coords, timestamp }: GeolocationPosition): Fix {
  const { latitude, longitude, accuracy, speed, heading } = coords;
  newest = { latitude, longitude, at: timestamp, accuracy, speed, heading };
  return newest;
}

export const location: Location = {
  isOn: async () => true, // a browser tells of nothing but the permission
  lastKnown: async (maxAge) => (newest && Date.now() - newest.at <= maxAge ? newest : null),
  current: (accuracy) =>
    new Promise((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(
        (position) => resolve(keep(position)),
        ({ message }) => reject(new Error(message)),
        { enableHighAccuracy: accuracy === 'high', timeout: 30_000 },
      ),
    ),
  /** A browser's own watch is silent while the place stays the same. */
  async watch(everyMs, listener) {
    let isReleased = false;
    const tell = (fix: Fix) => isReleased || listener(fix);
    tell(await location.current('high'));
    const timer = setInterval(() => void location.current('high').then(tell, () => {}), everyMs);
    return () => {
      isReleased = true;
      clearInterval(timer);
    };
  },
  placeAt: async (point) => (await findNativeModule<Geocoder>('Geocoder')?.placeAt(point)) ?? null,

  defineUpdates: (task, run) =>
    tasks.defineBackground(task, (delivery) =>
      run(delivery.ok ? { ok: true, fixes: delivery.data as Fix[] } : delivery),
    ),
  /** Updates come while the page is open. */
  async startUpdates(task, settings) {
    await location.stopUpdates(task);
    let last: Fix | null = null;
    const watch = navigator.geolocation.watchPosition(
      (position) => {
        const fix = keep(position);
        if (last && !isDue(last, fix, settings)) return;
        last = fix;
        void deliver(task, { ok: true, data: [fix] });
      },
      ({ code, message, PERMISSION_DENIED }) => {
        // A lost signal comes back by itself; a refusal ends the updates.
        if (code === PERMISSION_DENIED) void deliver(task, { ok: false, message });
      },
      { enableHighAccuracy: settings.accuracy === 'high' },
    );
    watches.set(task, watch);
  },
  async stopUpdates(task) {
    const watch = watches.get(task);
    if (watch !== undefined) navigator.geolocation.clearWatch(watch);
    watches.delete(task);
  },
  hasUpdates: async (task) => watches.has(task),
};

function isDue(last: Fix, next: Fix, { minTime, minDistance }: UpdateSettings): boolean {
  return next.at - last.at >= minTime && metresBetween(last, next) >= minDistance;
}

/** On a flat patch of earth, which is exact enough for the distances between two updates. */
function metresBetween(a: Point, b: Point): number {
  const metresPerDegree = 111_195;
  const north = a.latitude - b.latitude;
  const east = (a.longitude - b.longitude) * Math.cos((a.latitude * Math.PI) / 180);
  return Math.hypot(north, east) * metresPerDegree;
}
