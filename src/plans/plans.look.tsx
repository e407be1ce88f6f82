/*
 * Draws the plans screens full, empty, loading and failed, with made-up answers instead of a
 * server. `answers` holds a function for each table, and the variants swap it for nothing, for
 * promises that stay open or for errors. `drawn` puts a screen on a stage with a circle of
 * friends, while `ofTwo` opens the plans inside a couple's home. Both give back components, which
 * the exports name.
 */
import type { ComponentProps, ReactNode } from 'react';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { CoupleLayers } from '@/couples/room/CoupleLayers';
import { CouplesHome } from '@/couples/room/CouplesHome';
import { keyOfDate } from '@/dayKey';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { BackTarget } from '@/ui/back';
import { Calendar } from './dates/Calendar';
import { NewEvent } from './dates/NewEvent';
import { GoalScreen } from './goals/GoalScreen';
import { NewGoal } from './goals/NewGoal';
import { Shared } from './goals/Shared';
import { Lists } from './lists/Lists';

/**
 * One word without a space, used for titles, items and a place, to show what a layout does when it
 * can't break between words.
 */
const LONG = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft';
const circle = circleOf(1, 'Kitchen table', 'friends');
const couple = circleOf(2, 'Us', 'couple');
/**
 * Counts from now, so soon(-1) is an hour ago.
 */
const soon = (hours: number) => new Date(Date.now() + hours * 3_600_000);

/**
 * `more` is spread last, so it can replace a default such as the open status.
 */
const goal = (n: number, title: string, kind: string, more: object = {}) => ({
  id: idOf(n),
  constellation_id: circle.id,
  title,
  kind,
  currency: 'NGN',
  created_by: ME,
  status: 'open',
  ...more,
});
/**
 * The default steps in only for undefined: a null stays null and gives a contribution without a
 * user. The number also sets the time, so 21 was given 21 hours ago.
 */
const given = (n: number, goalNumber: number, amount: number, user_id: string | null = ME) => ({
  id: idOf(n),
  goal_id: idOf(goalNumber),
  user_id,
  amount,
  at: soon(-n).toISOString(),
});
const dinner = { title: LONG, kind: 'eat', added_by: ME, on_date: keyOfDate(new Date()), at_time: '23:45:00' };

/**
 * The first goal stands at 850,000 and 30,000 of 1,800,000, nearly 49 percent; the second at 8 of
 * 30 days; the streak has nothing yet.
 */
const answers: Answers = {
  goals: () => [
    goal(11, 'A weekend on the islands', 'sum', { target_amount: 1_800_000 }),
    goal(12, LONG, 'days', { target_days: 30 }),
    goal(13, 'Phones off by ten', 'streak'),
  ],
  goal_contributions: () => [given(21, 11, 850_000), given(22, 11, 30_000, null), given(23, 12, 8)],
  lists: () => [
    { id: idOf(31), title: 'For the islands' },
    { id: idOf(32), title: LONG },
  ],
  // Only the first item, where n is 0, is done, so two of three are left.
  list_items: () =>
    ['Ferry tickets', LONG, 'Playing cards'].map((body, n) => ({
      id: idOf(41 + n),
      list_id: idOf(31),
      body,
      done_at: n ? null : soon(-1).toISOString(),
    })),
  events: () =>
    ['Harbour walk', LONG].map((title, n) => ({
      id: idOf(51 + n),
      title,
      at: soon(n).toISOString(),
      place_label: n ? LONG : 'The crane',
    })),
  // Makes four rows, as both people are coming to both events. The ids 51 and 52 have to match
  // those given to the events above.
  event_replies: () =>
    [51, 52].flatMap((n) => [ME, idOf(9)].map((user_id) => ({ event_id: idOf(n), user_id, reply: 'coming' }))),
  // One plan is still to come today, one is done, and one has no day or time.
  couple_plans: () => [
    { ...dinner, id: idOf(61) },
    { ...dinner, id: idOf(62), title: 'Noodles', done_at: soon(-1).toISOString(), done_by: ME },
    { ...dinner, id: idOf(63), title: 'The lighthouse', kind: 'place', on_date: null, at_time: null },
  ],
};

type Answers = NonNullable<ComponentProps<typeof PeopleStage>['answers']>;
/**
 * A promise that doesn't settle keeps a screen in its loading state.
 */
const never = () => new Promise<never>(() => {});
/**
 * The same kind of error that fetch gives in a browser when the network fails.
 */
const fails = () => {
  throw new TypeError('Failed to fetch');
};
/**
 * Gives every table named in `answers` the same answer. A table that isn't listed there isn't
 * covered, so it would neither hang nor fail.
 */
const each = (answer: () => unknown): Answers => Object.fromEntries(Object.keys(answers).map((name) => [name, answer]));

/**
 * `by` stands for the route's parameters, such as the id of the goal to open.
 */
const drawn =
  (Screen: () => ReactNode, told: Answers = answers, by: Record<string, string> = {}) =>
  () => (
    <PeopleStage rooms={[circle]} answers={told}>
      <BackTarget value={() => {}}>
        <Opened by={by}>
          <Screen />
        </Opened>
      </BackTarget>
    </PeopleStage>
  );

export const Goals = drawn(Shared);
export const GoalsEmpty = drawn(Shared, {});
export const GoalsLoading = drawn(Shared, each(never));
export const GoalsFailed = drawn(Shared, each(fails));
export const OneGoal = drawn(GoalScreen, answers, { id: idOf(11) });
/**
 * Only the goals are replaced. The contributions still add up to 880,000, far beyond this target
 * of 1000, so the closed goal is also well past full.
 */
export const OneGoalClosed = drawn(
  GoalScreen,
  { ...answers, goals: () => [goal(11, LONG, 'sum', { status: 'closed', target_amount: 1000 })] },
  { id: idOf(11) },
);
export const OneGoalFailed = drawn(GoalScreen, each(fails), { id: idOf(11) });
export const GoalForm = drawn(NewGoal);
export const Dates = drawn(Calendar);
export const DatesEmpty = drawn(Calendar, {});
export const DatesLoading = drawn(Calendar, each(never));
export const DatesFailed = drawn(Calendar, each(fails));
/**
 * The form opens for the day 48 hours from now.
 */
export const DateForm = drawn(NewEvent, answers, { day: keyOfDate(soon(48)) });
export const ListsFull = drawn(Lists);
export const ListsEmpty = drawn(Lists, {});
export const ListsLoading = drawn(Lists, each(never));
export const ListsFailed = drawn(Lists, each(fails));

const member = (n: number, user_id: string, display_name: string) => ({
  member_id: idOf(n),
  user_id,
  display_name,
  hex_tone: 'rose',
  is_self: user_id === ME,
});
const pair = { constellation_members: () => [member(71, ME, 'Ines'), member(72, idOf(9), 'Noor')] };

/**
 * `pair` is spread last, so the two members are answered even where all the plans fail or hang.
 * The failure then shows in the plans and not in who the couple is.
 */
const ofTwo =
  (told: Answers, plan = 'calendar') =>
  () => (
    <PeopleStage rooms={[couple]} answers={{ ...told, ...pair }}>
      <CoupleLayers onExit={() => {}}>
        <Opened by={{ place: 'plan', plan }}>
          <CouplesHome />
        </Opened>
      </CoupleLayers>
    </PeopleStage>
  );

export const CoupleCalendar = ofTwo(answers);
export const CoupleCalendarFailed = ofTwo(each(fails));
export const CoupleCalendarLoading = ofTwo(each(never));
/**
 * The same place and plan that Lists sends a couple to.
 */
export const CoupleLists = ofTwo(answers, 'lists');
