/*
 * Shows one goal with its progress, its contributions and, for whoever made it, a button to close
 * or reopen it. `RealGoal` reads the goal and hands it to the sections together with `act`, the
 * one path for changes. A section passes `act` a name for reports and the change to run; `act`
 * runs it, shows a failure, and reads the goal again. The sections therefore never patch the goal
 * themselves but draw whatever the next reading brings.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { CountRoll, MotionList, MotionRow } from '@/design/motion';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { roomMembers } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import type { RoomMember } from '@/rooms/room';
import { useReading } from '@/rooms/useReading';
import { useBack } from '@/ui/back';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { IconBin } from '@/ui/dev2/settings/icons';
import { Page } from '@/ui/dev2/settings/Page';
import { Pill, Pills } from '@/ui/dev2/settings/Pill';
import { Gap, Stack } from '@/ui/dev2/settings/spacing';
import { Group, HeroBox } from '@/ui/dev2/settings/surfaces';
import { Note, Said, SectionTitle, Title } from '@/ui/dev2/settings/texts';
import { NotHere } from '@/ui/routeStates';
import { useNews } from '@/ui/useNews';
import { type Goal, type GoalContribution, readGoal, setGoalStatus, takeBack } from '../data/goals';
import { goalLine, goalPct, money, reachedLine, reachedOn } from '../data/goalWords';
import { Blocks } from './Blocks';
import { addsFor } from './goalKinds';
import { Ring } from './Ring';
import { useAdding } from './useAdding';

export function GoalScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // The key gives another goal a fresh mount, so the reading, the busy state and a failure of one
  // goal don't carry over to the next. An id that `isRealRoom` turns down is never read.
  return isRealRoom(id) ? <RealGoal key={id} goalId={id} /> : <NotHere title="Goal" />;
}

/**
 * `where` names the change in reports, and `change` does the work and must reject when it fails,
 * since that is how `act` learns of it.
 */
type Act = (where: string, change: () => Promise<void>) => Promise<void>;

function RealGoal({ goalId }: { goalId: string }) {
  // The answer has three states: a goal, null when there is none to show, and undefined while
  // neither has come. The checks below depend on telling null from undefined.
  const { answer: goal, error, load } = useReading(() => readGoal(goalId), 'goal.read');
  const { busy, failure, act } = useActions(load);
  // A goal in hand comes before any reading error, which is only shown when there is no goal to
  // draw.
  if (goal) {
    return (
      <Page>
        <GoalHead goal={goal} />
        <Progress goal={goal} busy={busy} act={act} />
        <Parts goal={goal} act={act} />
        <OwnGoal goal={goal} busy={busy} act={act} />
        <Said error style={styles.failure}>
          {failure}
        </Said>
      </Page>
    );
  }
  // Null is tested before the error, so a goal that is gone gets a plain note without a retry.
  // What remains is an error with a retry, or else the loading blocks.
  return (
    <Page>
      <Title strong="Goal" />
      <Gap h={space.afterHeadline} />
      {goal === null ? (
        <Note>This goal isn't here any more.</Note>
      ) : error ? (
        <Stack gap={space.g16}>
          <Note error>{humanError(error, "We couldn't load this goal. Try again.")}</Note>
          <BigButton kind="secondary" label="Try again" onPress={load} />
        </Stack>
      ) : (
        <Blocks label="Loading goal" blocks={[{ height: 120 }, { height: 14, width: '60%' }, { height: 64 }]} />
      )}
    </Page>
  );
}

/** One change at a time. Afterwards the goal is read again, also when that failed: it may have been closed or be gone. */
function useActions(load: () => Promise<void>) {
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useFailure();
  const act: Act = async (where, change) => {
    // `Parts` isn't given `busy`, so its delete pills stay pressable during a change. Such a press
    // ends here and does nothing.
    if (busy) return;
    setBusy(true);
    setFailure(null);
    try {
      await change();
    } catch (error) {
      // The failure is caught here and not passed on, which lets callers drop the promise with
      // `void` and lets the reading below run either way.
      report(error, where);
      setFailure(humanError(error, "That didn't save. Nothing changed. Try again."));
    }
    // `busy` is held until the new reading is done, so the buttons don't come back while the old
    // totals are still on screen.
    await load();
    setBusy(false);
  };
  return { busy, failure, act };
}

function GoalHead({ goal }: { goal: Goal }) {
  // Without a day on which the goal was reached this is undefined. That turns off the news and
  // lets the due date take the kicker; once reached, the due date is no longer shown.
  const reached = reachedOn(goal)?.toLocaleDateString(undefined, { day: 'numeric', month: 'long' });
  useNews(reached ? reachedLine(goal.title) : null);
  const closed = "This goal is closed. You can't add to it any more.";
  return (
    <Title
      kicker={reached ? `Reached on ${reached}` : goal.dueOn ? `By ${goal.dueOn}` : undefined}
      strong={goal.title}
      body={goal.status === 'closed' ? closed : undefined}
    />
  );
}

type SectionProps = { goal: Goal; busy?: boolean; act: Act };

/**
 * The ring is left out when `goalPct` gives null, but the line of words is always there. Add
 * buttons appear only on an open goal, one for each amount that `addsFor` lists for its kind.
 */
function Progress({ goal, busy, act }: SectionProps) {
  const { body } = useDev2();
  const pct = goalPct(goal);
  const add = useAdding();
  return (
    <View style={styles.hero}>
      <HeroBox>
        <View style={styles.progress}>
          {pct !== null && <Ring pct={pct} size={84} figure={`${pct}%`} figureSize={20} />}
          <View style={styles.words}>
            <CountRoll value={goalLine(goal)} s="card.title" />
            <DText s="meta" color={body}>
              Added up from what everyone put in.
            </DText>
          </View>
        </View>
        {goal.status === 'open' && (
          <Pills style={styles.adds}>
            {addsFor(goal.kind).map(({ label, short, amount }) => (
              <Pill
                key={label}
                kind="ac"
                label={short}
                accessibilityLabel={label}
                disabled={busy}
                onPress={() => void act('goal.add', () => add(goal, amount))}
              />
            ))}
          </Pills>
        )}
      </HeroBox>
    </View>
  );
}

function Parts({ goal, act }: SectionProps) {
  const { constellationId, parts } = goal;
  // Null means the names haven't come yet, and then a part shows an empty name. An empty list
  // means they were tried for, and then an unmatched person is called 'Someone'. Keeping the two
  // apart stops 'Someone' from flashing up while names load.
  const [members, setMembers] = useState<RoomMember[] | null>(null);
  // with every reading of the goal: who added to it may have just come
  useEffect(() => {
    roomMembers(constellationId).then(setMembers, (error: unknown) => {
      report(error, 'goal.people');
      // A failed reading keeps the names already known. Only when there were none does it become
      // an empty list, which ends the waiting and shows 'Someone'.
      setMembers((known) => known ?? []);
    });
  }, [goal]);
  return (
    <>
      <SectionTitle>Who added what</SectionTitle>
      <Gap h={space.g10} />
      {parts.length === 0 ? (
        <Note>Nobody has added anything yet.</Note>
      ) : (
        <MotionList>
          <Group>
            {parts.map((part) => (
              <MotionRow key={part.id}>
                <Part
                  part={part}
                  name={members ? (members.find(({ userId }) => userId === part.userId)?.name ?? 'Someone') : ''}
                  currency={goal.kind === 'sum' ? goal.currency : null}
                  onTakeBack={
                    goal.status === 'open' ? () => void act('goal.takeBack', () => takeBack(part.id)) : undefined
                  }
                />
              </MotionRow>
            ))}
          </Group>
        </MotionList>
      )}
    </>
  );
}

/**
 * What one contribution needs to draw itself. The caller looks up the name and decides on the
 * currency, so a part knows nothing of the goal's kind or status.
 */
type PartProps = {
  part: GoalContribution;
  /** Empty while it isn't known. */
  name: string;
  /** Of money. */
  currency: string | null;
  /**
   * Left out once the goal isn't open, which hides the delete pill even on one's own part.
   */
  onTakeBack?: () => void;
};

function Part({ part: { userId, at, amount }, name, currency, onTakeBack }: PartProps) {
  const { faint } = useDev2();
  const isOwn = useAuth().session?.user.id === userId;
  // One's own part says 'You' at once, without waiting for the members. The same word is passed on
  // as the letter of the hexagon.
  const who = isOwn ? 'You' : name;
  // Day and short month only. A time that couldn't be read is an invalid `Date`, and its line is
  // left out, as it would print 'Invalid Date'.
  const day = { day: 'numeric', month: 'short' } as const;
  return (
    <View style={styles.part}>
      <Hex size={32} height={36} tone={isOwn ? 'you' : 'neutral'} letter={who} />
      <View style={styles.words}>
        <DText s="row.title">{who}</DText>
        {!Number.isNaN(at.getTime()) && (
          <DText s="meta" color={faint}>
            {at.toLocaleDateString(undefined, day)}
          </DText>
        )}
      </View>
      <DText s="row.strong" tabular>
        {currency ? money(amount, currency) : amount}
      </DText>
      {isOwn && onTakeBack && (
        <Pill iconOnly kind="destroy" icon={IconBin} label="Delete what you added" onPress={onTakeBack} />
      )}
    </View>
  );
}

/** Only who made a goal closes it. */
function OwnGoal({ goal: { id, createdBy, status }, busy, act }: SectionProps) {
  const back = useBack();
  // Compared with the signed-in user on each render, so everyone else gets no button at all and
  // not a disabled one.
  if (useAuth().session?.user.id !== createdBy) return null;
  const isOpen = status === 'open';
  // The status is read when the button is drawn: an open goal is sent 'closed', any other 'open'.
  const toggle = async () => {
    await setGoalStatus(id, isOpen ? 'closed' : 'open');
    // Reached only if the change went through, since a rejection skips it and goes to `act`.
    // Closing leaves the screen; reopening stays, so the add buttons return with the next reading.
    if (isOpen) back.go();
  };
  return (
    <View style={styles.own}>
      <BigButton
        kind="secondary"
        label={isOpen ? 'Close this goal' : 'Reopen this goal'}
        disabled={busy}
        onPress={() => void act('goal.close', toggle)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  hero: { marginTop: space.afterHeadline },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  adds: { marginTop: space.g16 },
  part: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12, paddingHorizontal: 16 },
  own: { marginTop: space.sectionTop },
  failure: { marginTop: space.g12 },
});
