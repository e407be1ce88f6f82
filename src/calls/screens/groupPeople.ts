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

/** Who is in a circle's call: first those whom this phone knows to be called, then whoever came by themselves. */
export function groupPeople(roster: readonly RosterEntry[], peers: readonly CallPeer[]) {
  const invited = roster.filter(({ status }) => status === 'joined' || status === 'ringing');
  const extras = peers.filter(({ userId }) => !invited.some((entry) => entry.userId === userId));
  const people: GroupPerson[] = [
    ...invited.map(({ userId, name, status }) => ({
      key: userId,
      userId,
      name,
      label: status === 'ringing' ? `${name} · ringing` : name,
      isRinging: status === 'ringing',
      peer: peers.find((peer) => peer.userId === userId) ?? null,
    })),
    ...extras.map((peer) => ({
      key: `extra-${peer.device}`,
      userId: peer.userId,
      name: peer.name.trim() || '?',
      label: `${peer.name.trim() || 'Someone'} · not invited`,
      isRinging: false,
      peer,
    })),
  ];
  const joined = invited.filter(({ status }) => status === 'joined').length;
  return { people, count: Math.max(joined, peers.length - extras.length) + extras.length + 1, gone: goneLine(roster) };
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
