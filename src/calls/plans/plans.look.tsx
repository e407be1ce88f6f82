/*
 * Sets out the schedule sheet and the plan card in their various states, with made-up rooms and
 * people. `Sheet` puts the form on a stage that supplies its rooms and answers, while `Plan` hands
 * the card a whole plan through its props. An exported look then changes only what makes its case
 * differ from those defaults.
 */
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import type { CallPlan } from '../callPlan';
import { PlanCard } from '../PlanCard';
import { Schedule } from './ScheduleCall';

const LONG = 'The people who walk on Sunday mornings';
const circle = circleOf(1, LONG);
const couple = circleOf(2, 'Us', 'couple');
const direct = circleOf(3, '', 'direct');
const rooms = [circle, direct, circleOf(4, 'Family', 'family'), couple];
const noor = connectionWith('Noor', { roomId: direct.id });

const people = ['Ada', 'Noor', 'Maximiliana Fernandes de Almeida', 'Sam'].map((display_name, index) => ({
  user_id: idOf(index + 1),
  display_name,
  is_self: index === 0,
}));

/**
 * The long-named circle has all four people. Another room gets the first two, the user and one
 * other, which is what a couple or a direct room needs.
 */
const answers = {
  constellation_members: ({ body }: { body: Record<string, unknown> }) =>
    body.p_constellation === circle.id ? people : people.slice(0, 2),
};

const Sheet = (params: Parameters<typeof Schedule>[0]) => (
  <PeopleStage rooms={rooms} connections={[noor]} answers={answers}>
    <Schedule {...params} />
  </PeopleStage>
);

export const AnyRoom = () => <Sheet />;
export const WithNoor = () => <Sheet room={direct.id} />;
export const WatchTogether = () => <Sheet room={couple.id} what="watch" />;
export const AnotherTime = () => <Sheet room={direct.id} counter={idOf(900)} />;
/**
 * A couple is the only room here, so there is no circle to choose.
 */
export const WithoutCircle = () => (
  <PeopleStage rooms={[couple]}>
    <Schedule />
  </PeopleStage>
);

/**
 * Read once as the module loads, so that all the cards count their minutes from the same moment.
 */
const NOW = Date.now();
const MINUTE = 60_000;

/**
 * Without props this is an accepted video call a day ahead (1,440 minutes), planned by the user.
 * `fields` is spread last and so replaces any default; `by` goes by whether a creator was given,
 * and the card can be opened only when it has a `where`.
 */
const Plan = ({ minutes = 1_440, where, ...fields }: Partial<CallPlan> & { minutes?: number; where?: string }) => (
  <PlanCard
    plan={{
      id: 'plan',
      roomId: circle.id,
      createdBy: ME,
      startsAt: new Date(NOW + minutes * MINUTE),
      kind: 'video',
      ringEveryone: true,
      weekly: false,
      invitees: [],
      videoId: null,
      lastRungAt: null,
      status: 'accepted',
      turnOf: null,
      proposedBy: ME,
      cardMessageId: null,
      ...fields,
    }}
    me={ME}
    by={fields.createdBy ? 'Noor' : 'you'}
    nameOf={() => 'Noor'}
    isAdmin={false}
    where={where}
    onOpen={where ? () => {} : undefined}
  />
);

const theirs = { createdBy: idOf(2) };

export const Questions = () => (
  <PeopleStage>
    <LookPage>
      <Plan {...theirs} status="proposed" turnOf={ME} />
      <Plan {...theirs} status="proposed" turnOf={ME} kind="watch" weekly />
      <Plan status="proposed" turnOf={idOf(2)} />
    </LookPage>
  </PeopleStage>
);
Questions.shortNames = /^(Accept|Suggest another time for) the/; // they name the plan

/**
 * One minute after the start lies within LATE_LIMIT_MS, so by planCardView the last three can be
 * joined, one for each kind of call.
 */
export const Agreed = () => (
  <PeopleStage>
    <LookPage>
      <Plan where={LONG} weekly />
      <Plan minutes={-1} />
      <Plan minutes={-1} kind="audio" />
      <Plan minutes={-1} kind="watch" />
    </LookPage>
  </PeopleStage>
);
Agreed.shortNames = /^Cancel the/;

/**
 * Twenty minutes late is beyond the limit of ten, which makes the first one 'Over'. The others
 * start a day ahead and are closed all the same, because planCardView looks at the status before
 * the time.
 */
export const PastPlans = () => (
  <PeopleStage>
    <LookPage>
      <Plan minutes={-20} />
      {(['declined', 'expired', 'cancelled', 'ended'] as const).map((status) => (
        <Plan key={status} status={status} {...theirs} />
      ))}
    </LookPage>
  </PeopleStage>
);
