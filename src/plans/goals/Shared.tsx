/*
 * Shows the goals of the selected circle on a tab, with a switch to its calendar and lists.
 * `Shared` asks for the circle's scope, and `Goals` picks from its phase between the list, loading
 * blocks and an invitation to start a circle. `RealGoals` reads the list, and each card's add
 * buttons go through `press`, which adds and then reads everything again. Cards and the hero are
 * worked out from that reading, so no total is kept apart from it.
 */
import { router } from 'expo-router';
import { View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { MotionList, MotionRow } from '@/design/motion';
import { space } from '@/design/tokens/dev2Scales';
import { type RoomScope, useRoomScope } from '@/rooms/roomScope';
import { useReading } from '@/rooms/useReading';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Page } from '@/ui/dev2/settings/Page';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Gap, Stack } from '@/ui/dev2/settings/spacing';
import { Note, Said, Title } from '@/ui/dev2/settings/texts';
import { type Goal, readGoals } from '../data/goals';
import { goalLine, goalPct, reachedOn } from '../data/goalWords';
import { Blocks } from './Blocks';
import { AddGoalCard, GoalCard, GoalsHero } from './cards';
import { addsFor, GOAL_WORDS } from './goalKinds';
import { useAdding } from './useAdding';
import { Segment3, type SharedView } from './Segment3';

/** What the selected circle works towards together, and the way to its dates and lists. */
export function Shared() {
  const scope = useRoomScope(null);
  const room = scope.phase === 'real' ? scope.room : null;
  const show = (view: SharedView) => {
    // Goals are already on screen, so choosing them does nothing. The other views are pushed on
    // top, which leaves the switch here at 'goals', and they get the circle's id only when there
    // is one.
    if (view !== 'goals') router.push({ pathname: `/${view}`, params: room ? { room: room.id } : {} });
  };
  return (
    <Page tab right={<Pill label="Your circles" onPress={() => router.push('/constellations')} />}>
      <Title kicker={room?.name} strong="Together." />
      <Gap h={space.afterHeadline} />
      <Segment3 value="goals" onChange={show} />
      <Gap h={space.afterHeadline} />
      <Goals scope={scope} />
    </Page>
  );
}

function Goals({ scope }: { scope: RoomScope }) {
  // Keyed by circle, so a switch drops the old circle's goals and any error from adding, and loads
  // from the start.
  if (scope.phase === 'real') return <RealGoals key={scope.room.id} roomId={scope.room.id} />;
  if (scope.phase === 'loading') return <Blocks label="Loading goals" blocks={[{ height: 120 }, { height: 140 }]} />;
  return (
    <Stack gap={space.g16}>
      <Note>You're not in a circle yet.</Note>
      <BigButton kind="secondary" label="Start a circle" onPress={() => router.push('/new/name')} />
    </Stack>
  );
}

/** One circle's goals. Another circle needs a key of its own. */
export function RealGoals({ roomId }: { roomId: string }) {
  const { answer: goals, error, load } = useReading(() => readGoals(roomId), 'shared.goals');
  const [addError, setAddError] = useFailure();
  const add = useAdding();

  // Adds one amount from a card. A failure is reported and put into words here, so the promise can
  // be dropped with `void`, and the message stands below the list until the next press clears it.
  async function press(goal: Goal, amount: number) {
    setAddError(null);
    try {
      await add(goal, amount);
    } catch (failure) {
      report(failure, 'shared.addToGoal');
      setAddError(humanError(failure, "That didn't add. Nothing changed. Try again."));
    }
    // Outside the `try`, so the list is read again after a failure too and the cards show what is
    // really stored.
    await load();
  }

  // An empty list is truthy and passes this check, so a circle without goals gets its note and the
  // add card, not the loading blocks. An error shows only while there are no goals to draw.
  if (!goals) {
    return error ? (
      <Stack gap={space.g12}>
        <Note error>{humanError(error, "We couldn't load your goals. Try again.")}</Note>
        <View style={{ flexDirection: 'row' }}>
          <Pill kind="ac" label="Try again" onPress={load} />
        </View>
      </Stack>
    ) : (
      <Blocks label="Loading goals" blocks={[{ height: 120 }, { height: 140 }, { height: 140 }]} />
    );
  }
  // Null when no goal has a percentage, and then the hero is left out.
  const hero = overall(goals);
  return (
    <Stack gap={space.cardGap}>
      {hero && <GoalsHero {...hero} />}
      {goals.length === 0 && <Note>No goals yet. Add one for the circle to work towards together.</Note>}
      <MotionList>
        {goals.map((goal) => (
          <MotionRow key={goal.id}>
            <GoalCard
              kind={goal.kind ? GOAL_WORDS[goal.kind].label : undefined}
              title={goal.title}
              pct={goalPct(goal)}
              line={goalLine(goal)}
              isReached={reachedOn(goal) !== null}
              adds={addsFor(goal.kind).map(({ label, amount }) => ({ label, onPress: () => void press(goal, amount) }))}
              onPress={() => router.push(`/goal/${goal.id}`)}
            />
          </MotionRow>
        ))}
      </MotionList>
      <AddGoalCard
        label="Add a goal"
        onPress={() => router.push({ pathname: '/goal/new', params: { room: roomId } })}
      />
      <Said error>{addError}</Said>
    </Stack>
  );
}

/** The mean of the goals that have a target. */
function overall(goals: readonly Goal[]): { pct: number; count: number } | null {
  // Goals without a percentage are dropped, not counted as 0, while a goal at 0% stays in and
  // lowers the mean. With 50, null and 25 the sum is 75 over 2 goals, so 37.5 is rounded to 38 and
  // the count is 2.
  const all = goals.map(goalPct).filter((pct) => pct !== null);
  const sum = all.reduce((total, pct) => total + pct, 0);
  // The length check also keeps an empty list from dividing 0 by 0, which would give NaN.
  return all.length > 0 ? { pct: Math.round(sum / all.length), count: all.length } : null;
}
