import type { ExactFix } from './exactFix';
import type { BatteryMode, PresenceEntry } from './presence';
import type { MemberChoice } from '../room';

/** One member of a room as screens show them: their presence, with what they share and a photo that can be drawn. */
export type LedgerEntry = PresenceEntry & {
  userId: string | null;
  shares: MemberChoice['shares'] | null;
  /** Absent while it is not known. */
  batteryMode?: BatteryMode;
  /** Null when there is none; absent while it is not known. */
  exact?: ExactFix | null;
};
