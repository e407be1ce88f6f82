/*
 * Shows the call history with four made-up calls: one missed, one outgoing without an answer, one
 * in a circle and one completed.
 */
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import { CallHistory } from '../CallHistory';

const circle = circleOf(1, 'The people who walk on Sunday mornings');
const direct = circleOf(3, '', 'direct');
const NOOR = idOf(2);

const HOUR = 3_600_000;
/**
 * Each step of `n` lies 20 hours further back, so `call(3)` began 60 hours ago. `fields` come last
 * and override the defaults, which describe a missed video call from Noor.
 */
const call = (n: number, fields: object) => ({
  id: idOf(500 + n),
  constellation_id: direct.id,
  sender_user_id: NOOR,
  call_media: 'video',
  call_outcome: 'missed',
  call_started_at: new Date(Date.now() - n * 20 * HOUR).toISOString(),
  call_people: [ME, NOOR],
  ...fields,
});
const messages = () => [
  call(1, {}),
  call(2, { sender_user_id: ME }),
  call(3, { constellation_id: circle.id, call_group: true }),
  call(4, { call_outcome: 'completed', call_seconds: 4_000 }),
];

export const PastCalls = () => (
  <PeopleStage
    rooms={[circle, direct]}
    connections={[connectionWith('Noor', { userId: NOOR, roomId: direct.id })]}
    answers={{ messages }}
  >
    <LookPage>
      <CallHistory onCallBack={() => {}} />
    </LookPage>
  </PeopleStage>
);
