import { looseText, numberOf, oneOf, type Raw, type RawAnswer } from '@/backend/models/fields';
import type { JoinRefusal } from './joinRefusal';
import { batteryModeOf, type BatteryMode } from './ledger/presence';
import { toneOf, type ToneKey } from '@/backend/models/tone';

const KINDS = ['friends', 'family', 'couple', 'direct'] as const;
export type RoomKind = (typeof KINDS)[number];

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

export type RoomMember = RoomPerson & {
  isAdmin: boolean;
  /** Has the last word: started the room, or inherited it. */
  isCreator: boolean;
  hasStarted: boolean;
};

/** One thing that a member may share in a room. */
export type Layer = 'place' | 'glow' | 'activity' | 'battery' | 'photo' | 'exact';

/** What the user shares in one room. */
export type LayerChoice = { constellationId: string } & Record<Layer | 'blurAtHome', boolean>;

/** What somebody else shares in a room. */
export type MemberChoice = { shares: Record<Exclude<Layer, 'photo'>, boolean>; batteryMode: BatteryMode };

export type JoinResult = { ok: true; id: string; already: boolean } | { ok: false; why: JoinRefusal; error: unknown };

/** The column of `memberships` that keeps each layer. */
export const LAYER_COLUMN = {
  place: 'share_place',
  glow: 'share_glow',
  activity: 'share_activity',
  battery: 'share_battery',
  photo: 'share_photo',
  exact: 'share_exact',
} as const satisfies Record<Layer, string>;

/** One of the user's memberships, read with its room; null when the room didn't come along. */
export function toRoom(membership: Raw<'memberships'> & { readonly constellations?: unknown }): Room | null {
  const room: Raw<'constellations'> = Object(membership.constellations);
  const [id, memberId] = [looseText(room.id), looseText(membership.id)];
  if (!id || !memberId) return null;
  return {
    id,
    name: looseText(room.name) ?? '',
    kind: oneOf(KINDS, room.kind) ?? 'friends',
    role: looseText(membership.role) ?? '',
    isAdmin: membership.is_admin === true,
    memberId,
    disappearSeconds: numberOf(room.disappear_seconds),
  };
}

export function toRoomPerson(row: RawAnswer<'constellation_people'>): RoomPerson {
  return {
    memberId: looseText(row.member_id) ?? '',
    userId: looseText(row.user_id) ?? '',
    name: looseText(row.display_name) ?? '',
    tone: toneOf(row.hex_tone),
    role: looseText(row.role) ?? '',
    isSelf: row.is_self === true,
  };
}

export const toRoomMember = (row: RawAnswer<'constellation_members'>): RoomMember => ({
  ...toRoomPerson(row),
  isAdmin: row.is_admin === true,
  isCreator: row.is_creator === true,
  hasStarted: row.has_started === true,
});

export const toLayerChoice = (row: Raw<'memberships'>): LayerChoice => ({
  constellationId: looseText(row.constellation_id) ?? '',
  photo: row.share_photo === true,
  blurAtHome: row.blur_at_home === true,
  ...sharesIn(row),
});

export const toMemberChoice = (row: Raw<'memberships'>): MemberChoice => ({
  shares: sharesIn(row),
  batteryMode: batteryModeOf(row.share_battery === true, row.battery_when_low === true),
});

const sharesIn = (row: Raw<'memberships'>): MemberChoice['shares'] => ({
  place: row.share_place === true,
  glow: row.share_glow === true,
  activity: row.share_activity === true,
  battery: row.share_battery === true,
  exact: row.share_exact === true,
});
