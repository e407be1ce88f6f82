/*
 * Stages the circle pages in one state after another, such as filled, empty, loading and failed,
 * each an exported function. A page is put into `PeopleStage` with made-up rooms, connections and
 * backend answers, and `code` and `members` add the id that the route would bring. The answers are
 * functions under the names of backend calls, and a state replaces just those that make it
 * different.
 */
import type { ComponentProps, ReactNode } from 'react';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import type { Room } from '@/rooms/room';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { Opened } from '../opened.fake';
import { connectionWith, PeopleStage } from '../people/people.fake';
import { AddMembers } from './AddMembers';
import { CirclesPage } from './CirclesPage';
import { MembersPage } from './MembersPage';
import { NewCircleCodePage } from './NewCircleCodePage';
import { NewCirclePage } from './NewCirclePage';

/**
 * At 38 characters this is close to the 40 that a name may have, so it shows how the pages bear a
 * long title.
 */
const LONG = 'The people who walk on Sunday mornings';
const family = { ...circleOf(1, 'Family', 'family'), isAdmin: true };
const walkers = { ...circleOf(2, LONG), isAdmin: true };
const choir = circleOf(3, 'Choir');
const climbing = circleOf(4, 'Climbing');

/**
 * Written with the backend's field names. Number 1 is the user, and 100 is added so that members
 * do not share ids with the rooms. The tone goes round in fours, so number 2 is "sage" and number
 * 4 is "sand" again. `fields` comes last and wins.
 */
const person = (n: number, display_name: string, fields: object = {}) => ({
  member_id: idOf(n + 100),
  user_id: n === 1 ? ME : `user ${display_name}`,
  display_name,
  hex_tone: ['sand', 'rose', 'sage', 'ink'][n % 4],
  role: n === 1 ? 'host' : 'member',
  is_self: n === 1,
  is_admin: false,
  is_creator: false,
  ...fields,
});
const ines = person(1, 'Ines', { is_admin: true });
/**
 * Between them they bring out the kinds of row an admin sees: no admin pills for Ines, who is the
 * user, nor for the creator, "Remove admin" for Noor and "Make admin" for Sam.
 */
const people = [
  ines,
  person(2, 'Maximiliana Fernandes de Alcântara', { is_admin: true, is_creator: true }),
  person(3, 'Noor', { is_admin: true }),
  person(4, 'Sam'),
];
/**
 * Worked out when the answer is asked for, so the code has its ten minutes left whenever the state
 * is opened.
 */
const inTenMinutes = () => new Date(Date.now() + 600_000).toISOString();
/**
 * Never settles, so whatever waits for it goes on loading.
 */
const never = () => new Promise(() => {});
const fails = () => {
  throw new TypeError('Failed to fetch');
};

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;
const answers: Stage['answers'] = {
  constellation_people: () => people,
  constellation_members: () => people,
  constellation_code: () => 'WM8Q0W',
  join_codes: () => [{ expires_at: inTenMinutes() }],
};
const connections = [connectionWith('Sam'), connectionWith('Tomás')];

/**
 * `stage` is spread last, so a state can bring rooms and connections of its own.
 */
const staged = (page: ReactNode, stage: Stage = {}) => (
  <PeopleStage rooms={[family, walkers, choir, climbing]} connections={connections} {...stage}>
    {page}
  </PeopleStage>
);

const fresh = (member_id: string) => ({ member_id, captured_at: new Date().toISOString(), battery_pct: 60 });
/**
 * The choir has nobody sharing and the other circles have two people, so one look at the list
 * shows both.
 */
const ledger = ({ body }: { body: Record<string, unknown> }) =>
  body.p_constellation === choir.id ? [] : [fresh('a'), fresh('b')];

export const Circles = () => staged(<CirclesPage />, { answers: { ...answers, constellation_ledger: ledger } });
export const CirclesEmpty = () => staged(<CirclesPage />, { rooms: [] });
export const CirclesLoading = () => staged(<CirclesPage />, { rooms: [], lists: 'loading' });
export const CirclesFailed = () => staged(<CirclesPage />, { rooms: [], lists: 'failed' });

export const Name = () => staged(<NewCirclePage />);

const code = (id: string, told: Stage['answers'] = {}) =>
  staged(
    <Opened by={{ id }}>
      <NewCircleCodePage />
    </Opened>,
    { answers: { ...answers, ...told } },
  );
/** Somebody comes in after the first read. */
function withArrival() {
  // The first read gives three people, and later ones give all four, so Sam is the one marked as
  // new. `reads++` compares before it counts, which lets the event go out after the first read
  // alone; otherwise each read would set off another.
  let reads = 0;
  return () => {
    if (reads++ > 0) return people;
    setTimeout(() => document.dispatchEvent(new Event('visibilitychange')), 100); // has them read anew
    return people.slice(0, 3);
  };
}
export const Code = () => code(family.id, { constellation_people: () => [ines] });
export const CodeJustJoined = () => code(walkers.id, { constellation_people: withArrival() });
export const CodeLoading = () => code(family.id, { constellation_people: never, constellation_code: never });
export const CodeFailed = () => code(family.id, { constellation_people: fails, constellation_code: fails });
export const CodeOfNothing = () => code('nothing');

const members = ({ id }: Pick<Room, 'id'>, told: Stage['answers'] = {}, stage: Stage = {}) =>
  staged(
    <Opened by={{ id }}>
      <MembersPage />
    </Opened>,
    { answers: { ...answers, ...told }, ...stage },
  );
const direct = circleOf(5, '', 'direct');
export const Members = () => members(choir);
export const MembersOfAdmin = () => members(walkers);
Members.shortNames = /^Send a message request, /; // the pill has no room for all of it
/**
 * The direct room is not among the usual ones, so the stage has to bring it, or the page would not
 * find it.
 */
export const MembersOfTwo = () =>
  members(direct, { constellation_members: () => [ines, people[3]] }, { rooms: [direct] });
/**
 * Stands in for what `useMembers` gives. Nobody is in the circle yet, and `act` reports success
 * without running what it is handed.
 */
const held = { members: [], act: async () => true };
const picking = (stage: Stage) =>
  staged(
    <PeoplePage>
      <AddMembers room={family} held={held} isPicking onPicking={() => {}} />
    </PeoplePage>,
    { answers, ...stage },
  );
export const Picking = () => picking({});
export const PickingNobody = () => picking({ connections: [] });
export const MembersLoading = () => members(family, { constellation_members: never, constellation_code: never });
export const MembersFailed = () => members(family, { constellation_members: fails, constellation_code: fails });
/**
 * None of the staged rooms has this id, so the page finds no room to show.
 */
export const MembersElsewhere = () => members({ id: idOf(99) });
/**
 * The room is missing here too, but the list is still loading, so the page waits and does not say
 * that the user is not in the circle.
 */
export const MembersRoomsLoading = () => members(choir, {}, { rooms: [], lists: 'loading' });
