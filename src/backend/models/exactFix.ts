export type Motion = 'still' | 'walking' | 'running' | 'cycling' | 'driving';

/** Where exactly somebody is, while they share it. */
export type ExactFix = {
  lat: number;
  lng: number;
  accuracyM: number | null;
  speedMps: number | null;
  headingDeg: number | null;
  motion: Motion | null;
  fixedAt: string;
  expiresAt: string;
};
