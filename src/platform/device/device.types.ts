/** What is known of the phone and of the app installed on it. Null is what the phone does not tell. */
export type Device = {
  manufacturer: string | null;
  brand: string | null;
  model: string | null;
  /** As in "15". */
  androidVersion: string | null;
  /** As in 35, by which Android's own rules differ. */
  apiLevel: number | null;
  /** False on an emulator, which gets no pushes. */
  isPhysical: boolean;
  /** The version that was installed. Its scripts may have been updated since. */
  installedVersion: string | null;
};
