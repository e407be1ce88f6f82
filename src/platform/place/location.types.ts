export type Point = { latitude: number; longitude: number };

/** Where the phone was at a time (ms). Null is what it did not measure. */
export type Fix = Point & {
  at: number;
  /** Metres. */
  accuracy: number | null;
  /** Metres per second. */
  speed: number | null;
  /** Degrees clockwise from north. */
  heading: number | null;
};

/** What a place is called, from near to far. */
export type Place = {
  district: string | null;
  city: string | null;
  subregion: string | null;
  region: string | null;
};

/** High finds the house and costs battery; balanced finds the neighbourhood. */
export type Accuracy = 'high' | 'balanced';

/** How often updates come while the app is not in front. Distances in metres, times in milliseconds. */
export type UpdateSettings = {
  accuracy: Accuracy;
  minDistance: number;
  minTime: number;
  /** The system may hold updates back until this much has gathered. */
  deferDistance: number;
  deferTime: number;
  /** Lets the system stop measuring while the phone lies still. */
  mayPause: boolean;
  /** Runs as a service that the user sees as a notification, which Android lets measure often. */
  notice: { title: string; body: string } | null;
};

export type FixDelivery = { ok: true; fixes: Fix[] } | { ok: false; message: string };

export type Location = {
  /** Whether the user lets this phone find its place at all, for whichever app. */
  isOn(): Promise<boolean>;
  /** The newest fix that the phone already has and that is at most this old (ms). Never asks, never measures. */
  lastKnown(maxAge: number): Promise<Fix | null>;
  /** Measures now, without a question to the user. Throws without permission or when the phone finds no place. */
  current(accuracy: Accuracy): Promise<Fix>;
  /**
   * Measures as exactly as the phone can, about every so many milliseconds, also while it lies still. It goes on while
   * the app is in front, until released. Throws when it can't start.
   */
  watch(everyMs: number, listener: (fix: Fix) => void): Promise<() => void>;
  /** Names a place; null when nothing is known there. Throws when it can't look, as a phone can't behind other apps. */
  placeAt(point: Point): Promise<Place | null>;

  /** Names the work that gets the updates below. Call it while the module loads, as for `tasks`. */
  defineUpdates(task: string, run: (delivery: FixDelivery) => Promise<void>): void;
  /** Starts updates for the task, also in the background, or changes their settings. */
  startUpdates(task: string, settings: UpdateSettings): Promise<void>;
  /** Does nothing when there are none. */
  stopUpdates(task: string): Promise<void>;
  hasUpdates(task: string): Promise<boolean>;
};
