import type { RosterEntry } from '../CallContext';
import { busyNotice } from '../ring/busy';
import type { CallPeer } from '../session/callState';

/** Somebody in a circle's call, or about to be. */
type GroupPerson = {
  key: string;
  userId: string;
  name: string;
  /** Their name, with what there is to say of them. */
  label: string;
  isRinging: boolean;
  /** Their device, once it is in the call. */
  peer: CallPeer | null;
};

/**
 * Who is in a circle's call: first those whom this phone knows to be called, then whoever came by themselves. Whoever has a
 * device in it is there, whatever the list last heard of them.
 */
export function groupPeople(roster: readonly RosterEntry[], peers: readonly CallPeer[]) {
  const known = roster.map((entry) => ({
    ...entry,
    peer: peers.find(({ userId }) => userId === entry.userId) ?? null,
  }));
  const extras = peers.filter(({ userId }) => !roster.some((entry) => entry.userId === userId));
  const people: GroupPerson[] = [
    ...known.flatMap(({ userId, name, status, peer }) => {
      const isRinging = status === 'ringing' && !peer;
      if (!peer && !isRinging && status !== 'joined') return [];
      return { key: userId, userId, name, label: isRinging ? `${name} · ringing` : name, isRinging, peer };
    }),
    ...extras.map((peer) => ({
      key: `extra-${peer.device}`,
      userId: peer.userId,
      name: peer.name.trim() || '?',
      label: `${peer.name.trim() || 'Someone'} · not invited`,
      isRinging: false,
      peer,
    })),
  ];
  const count = people.filter(({ isRinging }) => !isRinging).length + 1;
  return { people, count, gone: goneLine(known.filter(({ peer }) => !peer)) };
}

/** Who has left, or won't come. */
function goneLine(roster: readonly RosterEntry[]): string {
  const lines = roster.map(({ name, status }) => {
    if (status === 'left') return `${name} left`;
    if (status === 'busy') return busyNotice(name);
    return status === 'declined' || status === 'missed' ? `${name} didn't join` : null;
  });
  return lines.filter(Boolean).join(' · ');
}
