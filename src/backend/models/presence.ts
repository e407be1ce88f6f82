import type { ToneKey } from './tone';

export type GlowKey = 'steady' | 'wired' | 'tender' | 'low' | 'flat' | 'buzzing' | 'frayed';
export type ActivityKey = 'working' | 'commuting' | 'gym' | 'eating' | 'resting' | 'out';

/** When a member's battery is shown: never, always, or only under 20 %. */
export type BatteryMode = 'never' | 'always' | 'low';

/** One member's presence, as a room's ledger gives it. Times are the backend's texts. */
export type PresenceEntry = {
  memberId: string;
  displayName: string;
  tone: ToneKey;
  photoUri: string | null;
  glow: GlowKey | null;
  activity: ActivityKey | null;
  placeLabel: string | null;
  placeKind: string | null;
  /** A cell of about one kilometre, never a point. */
  geohash6: string | null;
  distanceMetres: number | null;
  batteryPct: number | null;
  /** None when the member never shared. */
  capturedAt: string | null;
  /** When feeling and activity end, or none when they stay. */
  expiresAt: string | null;
  darkUntil: string | null;
  isSelf: boolean;
};
