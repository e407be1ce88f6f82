import type { BatteryMode } from './presence';
import type { ToneKey } from './tone';

export type RoomKind = 'friends' | 'family' | 'couple' | 'direct';

/** A room that the user belongs to. */
export type Room = {
  id: string;
  name: string;
  kind: RoomKind;
  role: string;
  isAdmin: boolean;
  /** The user's own membership. */
  memberId: string;
  /** How long new messages last, or null when they stay. */
  disappearSeconds: number | null;
};

export type RoomPerson = {
  memberId: string;
  userId: string;
  name: string;
  tone: ToneKey;
  role: string;
  isSelf: boolean;
};

export type RoomMember = RoomPerson & { isAdmin: boolean; isCreator: boolean };

/** One thing that a member may share in a room. */
export type Layer = 'place' | 'glow' | 'activity' | 'battery' | 'photo' | 'exact';

/** What the user shares in one room. */
export type LayerChoice = { constellationId: string } & Record<Layer | 'blurAtHome', boolean>;

/** What somebody else shares in a room. */
export type MemberChoice = { shares: Record<Exclude<Layer, 'photo'>, boolean>; batteryMode: BatteryMode };

export type JoinRefusal = 'in-a-couple' | 'unknown' | 'expired' | 'used-up' | 'full' | 'signed-out' | 'error';

export type JoinResult = { ok: true; id: string; already: boolean } | { ok: false; why: JoinRefusal; error: unknown };
