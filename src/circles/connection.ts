import type { ToneKey } from '@/backend/models/tone';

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
