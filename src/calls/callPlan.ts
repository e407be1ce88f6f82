/** A call, or an evening of watching, that was agreed on beforehand. */
export type CallPlan = {
  id: string;
  roomId: string;
  createdBy: string;
  startsAt: Date;
  kind: 'audio' | 'video' | 'watch';
  ringEveryone: boolean;
  weekly: boolean;
  /** Everybody when empty. */
  invitees: string[];
  videoId: string | null;
  lastRungAt: Date | null;
  status: 'proposed' | 'accepted' | 'declined' | 'expired' | 'cancelled' | 'ended';
  turnOf: string | null;
  proposedBy: string | null;
  cardMessageId: string | null;
};
