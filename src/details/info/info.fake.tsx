/*
 * Sets up made-up people, rooms and backend answers for showing an info screen without a real
 * backend. InfoStage turns the members it is given into backend rows and serves them through
 * PeopleStage, so the screen and its answers speak of the same people. Whatever a caller passes in
 * `answers` comes last and replaces the default of that name.
 */
import type { ComponentProps, ReactNode } from 'react';
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import type { Room, RoomMember } from '@/rooms/room';

/**
 * A membership id is made from the person's number plus 100: Noor, number 2, has user id idOf(2)
 * and member id idOf(102). `fields` is spread last, which is how Ines gets ME in place of idOf(1).
 */
const person = (n: number, name: string, fields: Partial<RoomMember> = {}): RoomMember => ({
  memberId: idOf(n + 100),
  userId: idOf(n),
  name,
  tone: 'sage',
  role: 'member',
  isSelf: false,
  isAdmin: false,
  isCreator: false,
  hasStarted: false,
  ...fields,
});

export const ines = person(1, 'Ines', { userId: ME, isSelf: true });
export const noor = person(2, 'Noor', { tone: 'sand' });
export const sam = person(3, 'Sam', { tone: 'rose', isAdmin: true });
export const maximiliana = person(4, 'Maximiliana Fernandes da Silva e Albuquerque', { tone: 'ink' });

export const chat: Room = circleOf(1, 'Noor', 'direct');
export const circle: Room = { ...circleOf(2, 'Sunday people'), isAdmin: true };
const withNoor = connectionWith('Noor', { id: idOf(50), userId: noor.userId, roomId: chat.id });

/** What the backend tells of somebody. */
type Shared = { place_label?: string; distance_m?: number; glow?: string; dark_until?: string; sharesPlace?: boolean };

type Props = Omit<ComponentProps<typeof PeopleStage>, 'children'> & {
  members?: readonly RoomMember[];
  shared?: Shared;
  children: ReactNode;
};

/** Ines with her chat with Noor and a circle, before the info of one of them. */
export function InfoStage({ members = [ines, noor], shared, answers, ...stage }: Props) {
  const people = members.map((member) => ({
    member_id: member.memberId,
    user_id: member.userId,
    display_name: member.name,
    hex_tone: member.tone,
    is_self: member.isSelf,
    is_admin: member.isAdmin,
  }));
  // `sharesPlace` is split off because it belongs to the memberships answer; what is left of
  // `shared` goes into the ledger rows.
  const { sharesPlace = true, ...seen } = shared ?? {};
  return (
    <PeopleStage
      rooms={[chat, circle]}
      connections={[withNoor]}
      {...stage}
      answers={{
        constellation_members: () => people,
        constellation_people: () => people,
        constellation_ledger: () =>
          people.map((member) => ({
            ...member,
            captured_at: new Date(Date.now() - 5 * 60_000).toISOString(),
            expires_at: new Date(Date.now() + 3_600_000).toISOString(),
            ...seen,
          })),
        // A query with `user_id` gets the circle as a shared room; without it, the answer is a
        // sharing flag for each member.
        memberships: ({ url }) =>
          url.searchParams.has('user_id')
            ? [{ constellation_id: circle.id }]
            : people.map((member) => ({ id: member.member_id, share_place: sharesPlace })),
        ...answers,
      }}
    />
  );
}
