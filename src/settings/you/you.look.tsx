/*
 * Draws the You tab, the feeling card and the profile screen in states that differ by rooms,
 * answers and name. PeopleStage takes the rooms and a table of answer functions keyed by what is
 * asked for, and Known, inside it, lays a name and an address over the auth context. Some of the
 * components carry a shortNames pattern, set as a property after they are made.
 */
import type { ReactNode } from 'react';
import { AuthContext, useAuth } from '@/account/AuthContext';
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import { FeelingCard } from './FeelingCard';
import { ProfileScreen } from './ProfileScreen';
import { YouTab } from './YouTab';

const LONG = 'Maximiliana Fernandes da Silva e Albuquerque';
const family = { ...circleOf(1, 'Family', 'family'), isAdmin: true };
const rooms = [family, circleOf(2, 'The people who walk on Sunday mornings'), circleOf(3, 'Us', 'couple')];

/**
 * The first person is the user: with ME and the member id of the family room, the ledger row
 * further down belongs to the same member. Tones go round by i % 4, so the fifth person is sage
 * again.
 */
const people = ['Ines', 'Tomás', 'Noor', 'Ada', 'Sam', 'Lea', 'Kim'].map((display_name, i) => ({
  member_id: i === 0 ? family.memberId : idOf(i + 200),
  user_id: i === 0 ? ME : idOf(i + 300),
  display_name,
  hex_tone: ['sage', 'rose', 'sand', 'ink'][i % 4],
  is_self: i === 0,
}));
/**
 * A TypeError is what fetch itself throws when a request gets no response, so the screens meet the
 * same kind of error here.
 */
const fails = () => {
  throw new TypeError('Failed to fetch');
};
const answers = {
  constellation_people: () => people,
  constellation_ledger: () => [
    {
      member_id: family.memberId,
      display_name: 'Ines',
      glow: 'flat',
      captured_at: new Date().toISOString(),
      expires_at: new Date(2099, 4, 1, 23, 59).toISOString(),
    },
  ],
  my_read_receipts: () => true,
  my_invitations: () => [{ id: idOf(1) }, { id: idOf(2) }],
  // Two questions share this name. With user_id in the address the answer is one row per room, and
  // the second room has share_photo off. Without it there is a row for every person in every room,
  // 3 × 7 = 21, the person's fields nested under profiles. The ids i * 10 + n stay distinct while
  // there are at most ten people: room 1, person 3 gives 13.
  memberships: ({ url }: { url: URL }) =>
    rooms.flatMap<object>(({ id: constellation_id }, i) =>
      url.searchParams.has('user_id')
        ? { constellation_id, share_photo: i !== 1 }
        : people.map(({ user_id, ...profiles }, n) => ({ id: idOf(i * 10 + n), constellation_id, user_id, profiles })),
    ),
  // 29 February exists in leap years alone, and 1992 was one.
  birthdays: () => [{ month: 2, day: 29, year: 1992 }],
};

type Person = { name?: string; email?: string; children: ReactNode };

/** Somebody who has told their name and address. */
function Known({ name = 'Ines', email = 'ines@velmora.test', children }: Person) {
  const auth = useAuth();
  const me = { profile: { display_name: name }, session: { user: { email } } };
  // Spread last, the profile and session replace those of the surrounding context, while its
  // status and functions stay.
  return <AuthContext value={{ ...auth, ...(me as object) }}>{children}</AuthContext>;
}

export const You = () => (
  <PeopleStage
    rooms={rooms}
    answers={answers}
    connections={[connectionWith('Kim', { status: 'pending', incoming: true })]}
  >
    <Known>
      <YouTab />
    </Known>
  </PeopleStage>
);
You.shortNames = /Your profile$/; // it also shows the address, and how widely the user shares
/**
 * The five spaces of the long name become dots, so the address is one run of text with no space to
 * break at.
 */
export const YouPaused = () => (
  <PeopleStage rooms={rooms} answers={answers} paused={45}>
    <Known name={LONG} email={`${LONG.replaceAll(' ', '.')}@velmora.test`}>
      <YouTab />
    </Known>
  </PeopleStage>
);
export const YouAlone = () => (
  <PeopleStage>
    <Known name="🦊" email="">
      <YouTab />
    </Known>
  </PeopleStage>
);

const nothing = () => {};
/**
 * Each card below spreads this idle state first and then overrides what it shows, so the order of
 * the props matters.
 */
const feeling = { current: null, busy: null, disabled: false, failed: null, onPick: nothing, onOwn: nothing };
export const Feelings = () => (
  <LookPage>
    <FeelingCard {...feeling} line="Your circles see it until midnight" busy="steady" />
    <FeelingCard {...feeling} line="tired, until 23:59. Then it ends on its own." current="flat" />
    <FeelingCard
      {...feeling}
      line="Your circles see it until midnight"
      failed="You're offline. Check your connection and try again."
    />
  </LookPage>
);
Feelings.shortNames = /^Feeling /; // while it is saved the chip says "One moment"

export const Profile = () => (
  <PeopleStage rooms={rooms} answers={answers}>
    <Known name={LONG}>
      <ProfileScreen />
    </Known>
  </PeopleStage>
);
Profile.shortNames = /^Birthday: /; // without the sign
/**
 * Both questions throw here, and the table holds no other answers.
 */
export const ProfileFailed = () => (
  <PeopleStage rooms={rooms} answers={{ memberships: fails, birthdays: fails }}>
    <Known>
      <ProfileScreen />
    </Known>
  </PeopleStage>
);
export const ProfileAlone = () => (
  <PeopleStage>
    <Known name="">
      <ProfileScreen />
    </Known>
  </PeopleStage>
);
