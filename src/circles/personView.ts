/*
 * Works out from plain data how somebody stands to the user, and derives from that the note, the
 * actions, the room to call in and the link to the chat. `standingOf` decides first, and the rest
 * follows from its answer. Nothing is loaded or stored here, so the same inputs give the same
 * view.
 */
import type { Connection } from '@/rooms/people/connection';

type PersonStanding = 'self' | 'blocked' | 'partner' | 'none' | 'sent' | 'asked_you' | 'opening' | 'connected';

export type PersonActionKey = 'request' | 'withdraw' | 'accept' | 'decline' | 'message' | 'voice' | 'video';
export type PersonActionItem = { key: PersonActionKey; label: string; kind: 'primary' | 'secondary' };

/** The other one of the user's couple room. */
export type Partner = { userId: string; roomId: string };

export type PersonInputs = {
  userId: string;
  isSelf: boolean;
  connections: readonly Connection[];
  blocked: readonly string[];
  partner: Partner | null;
};

/** What somebody is to the user, and what the user can do with them next. */
export type PersonView = {
  standing: PersonStanding;
  note: string | null;
  actions: readonly PersonActionItem[];
  /**
   * Null whenever the standing was settled without a connection, even if one exists, as with the
   * partner.
   */
  connectionId: string | null;
  callRoom: string | null;
  messageHref: string | null;
};

/**
 * The order is the rule, as several cases can hold at once. A block hides a partner or an accepted
 * connection, and the partner comes before the connection, so that their talk goes to the couple
 * room and not to the direct one.
 */
function standingOf(inputs: PersonInputs): { standing: PersonStanding; connection: Connection | null } {
  const { userId, isSelf, connections, blocked, partner } = inputs;
  if (isSelf) return { standing: 'self', connection: null };
  if (blocked.includes(userId)) return { standing: 'blocked', connection: null };
  if (partner?.userId === userId) return { standing: 'partner', connection: null };
  const connection = connections.find((one) => one.userId === userId) ?? null;
  if (!connection) return { standing: 'none', connection };
  // An accepted connection may not have its room yet; `opening` then offers no actions, as there
  // is nowhere to write or call.
  if (connection.status === 'accepted') return { standing: connection.roomId ? 'connected' : 'opening', connection };
  return { standing: connection.incoming ? 'asked_you' : 'sent', connection };
}

const TALK: readonly PersonActionItem[] = [
  { key: 'message', label: 'Message', kind: 'primary' },
  { key: 'voice', label: 'Voice call', kind: 'secondary' },
  { key: 'video', label: 'Video call', kind: 'secondary' },
];

/**
 * Standings left out, which are `self`, `blocked` and `opening`, get an empty list in
 * `actionsFor`.
 */
const ACTIONS: Partial<Record<PersonStanding, readonly PersonActionItem[]>> = {
  none: [{ key: 'request', label: 'Send a message request', kind: 'primary' }],
  sent: [{ key: 'withdraw', label: 'Withdraw request', kind: 'secondary' }],
  asked_you: [
    { key: 'accept', label: 'Accept', kind: 'primary' },
    { key: 'decline', label: 'Not now', kind: 'secondary' },
  ],
  connected: TALK,
  partner: TALK,
};

const actionsFor = (standing: PersonStanding): Pick<PersonView, 'note' | 'actions'> => ({
  note: standing === 'sent' ? 'Request sent' : null,
  actions: ACTIONS[standing] ?? [],
});

export function personView(inputs: PersonInputs): PersonView {
  const { standing, connection } = standingOf(inputs);
  // Gives false, null or undefined where there is no room; `room || null` below makes null of them
  // all.
  const room = standing === 'partner' ? inputs.partner?.roomId : standing === 'connected' && connection?.roomId;
  // Without a room this text is meaningless, as in `/thread/false` for a stranger, so
  // `messageHref` takes it only when `room` is set.
  const chat = standing === 'partner' ? '/couples?place=chat' : `/thread/${room}`;
  return {
    standing,
    ...actionsFor(standing),
    connectionId: connection?.id ?? null,
    callRoom: room || null,
    messageHref: room ? chat : null,
  };
}
