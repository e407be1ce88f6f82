import { looseText, type RawAnswer } from '@/backend/models/fields';
import { type ToneKey, toneOf } from '@/backend/models/tone';

/** Somebody the user is connected with, or is about to be. */
export type Connection = {
  id: string;
  userId: string;
  name: string;
  tone: ToneKey;
  status: 'pending' | 'accepted';
  /** The other one asked. */
  incoming: boolean;
  /** The direct room of the two, once there is one, and the user's own membership in it. */
  roomId: string | null;
  memberId: string | null;
};

export const toConnection = (row: RawAnswer<'my_connections'>): Connection => ({
  id: looseText(row.connection_id) ?? '',
  userId: looseText(row.other_user) ?? '',
  name: looseText(row.display_name) ?? '',
  tone: toneOf(row.hex_tone),
  status: row.status === 'accepted' ? 'accepted' : 'pending',
  incoming: row.incoming === true,
  roomId: looseText(row.constellation_id) || null,
  memberId: looseText(row.member_id) || null,
});
