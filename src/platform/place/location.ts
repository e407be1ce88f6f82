/*
 * Finds the phone's place through expo-location and turns what it finds into the app's own fixes.
 * Single fixes and watches go straight to the caller. Background updates reach the function given
 * to `defineUpdates`, under the task name by which they are started and stopped.
 */
import * as Phone from 'expo-location';
import type { Accuracy, Fix, Location } from './location.types';
import { tasks } from '../background/tasks';

const accuracies: Record<Accuracy, Phone.LocationAccuracy> = {
  high: Phone.LocationAccuracy.High,
  balanced: Phone.LocationAccuracy.Balanced,
};

const fixOf = ({ coords, timestamp }: Phone.LocationObject): Fix => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  at: timestamp,
  accuracy: coords.accuracy,
  speed: coords.speed,
  heading: coords.heading,
});

export const location: Location = {
  isOn: Phone.hasServicesEnabledAsync,
  async lastKnown(maxAge) {
    // Null when the phone has no fix this fresh, and null is then passed on.
    const found = await Phone.getLastKnownPositionAsync({ maxAge });
    return found && fixOf(found);
  },
  /** It was found just now. Satellites tell their own time, and the phone's clock may be hours off it. */
  async current(accuracy) {
    // Keeps Android from opening its own dialog about location settings, since measuring must not
    // put a question to the user.
    const options = { accuracy: accuracies[accuracy], mayShowUserSettingsDialog: false };
    // `at` comes after the spread, so that it replaces the timestamp `fixOf` has copied.
    return { ...fixOf(await Phone.getCurrentPositionAsync(options)), at: Date.now() };
  },
  async watch(everyMs, listener) {
    // With no least distance, time alone decides when a fix is due, also while the phone lies
    // still.
    const subscription = await Phone.watchPositionAsync(
      { accuracy: Phone.LocationAccuracy.BestForNavigation, timeInterval: everyMs, distanceInterval: 0 },
      (found) => listener(fixOf(found)),
    );
    return () => subscription.remove();
  },
  // The library answers with a list: the first entry counts, and an empty list gives null.
  placeAt: async (point) => (await Phone.reverseGeocodeAsync(point))[0] ?? null,

  defineUpdates: (task, run) =>
    tasks.defineBackground(task, (delivery) => {
      // A failure carries no fixes and goes to the task as it is.
      if (!delivery.ok) return run(delivery);
      // A delivery without locations still runs the task, with an empty list.
      const { locations = [] } = delivery.data as { locations?: Phone.LocationObject[] };
      return run({ ok: true, fixes: locations.map(fixOf) });
    }),
  async startUpdates(task, { accuracy, minDistance, minTime, deferDistance, deferTime, mayPause, notice }) {
    // While the app is behind others, the notice of earlier updates goes only when the updates are stopped.
    if (!notice) await location.stopUpdates(task);
    // The notice decides two things: whether iOS shows its location indicator, and whether Android
    // runs a foreground service with a notification.
    await Phone.startLocationUpdatesAsync(task, {
      accuracy: accuracies[accuracy],
      distanceInterval: minDistance,
      timeInterval: minTime,
      deferredUpdatesDistance: deferDistance,
      deferredUpdatesInterval: deferTime,
      pausesUpdatesAutomatically: mayPause,
      activityType: Phone.LocationActivityType.Other,
      showsBackgroundLocationIndicator: notice !== null,
      foregroundService: notice ? { notificationTitle: notice.title, notificationBody: notice.body } : undefined,
    });
  },
  async stopUpdates(task) {
    // Stopping a task that has no updates fails in the library, and `startUpdates` may call this
    // before any were started.
    if (await location.hasUpdates(task)) await Phone.stopLocationUpdatesAsync(task);
  },
  hasUpdates: Phone.hasStartedLocationUpdatesAsync,
};
