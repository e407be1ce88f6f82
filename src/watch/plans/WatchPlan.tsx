/*
 * Draws one plan as a card, with the buttons that its state allows the user. The plan and the
 * current time go into `planCardView`, and the `actions` that come back decide what is shown: the
 * answer switch, Join, Decline, Open or Cancel. Answers go through `act` from `usePlanActions`,
 * which is given `onChanged` so that the parent can read the plans again. The card itself keeps no
 * more than whether a deed is under way.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CallPlan } from '@/calls/callPlan';
import { asShown, planCardView } from '@/calls/plans/planRules';
import { suggestAnother, usePlanActions } from '@/calls/plans/usePlanActions';
import { kindLabel, whenLabel } from '@/calls/planWords';
import { RoomButton, TextAction } from '@/couples/kit/buttons';
import { RoomEmphasis } from '@/couples/kit/cards';
import { AnswerSwitch } from '@/couples/kit/choices';
import { useCouplesInk } from '@/couples/kit/couplesInk';
import { RoomError } from '@/couples/kit/feedback';
import { DateClock, DateTitle } from '@/couples/kit/plans/pieces';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { IconCheck } from '@/ui/dev2/icons';

type Props = {
  plan: CallPlan;
  me: string;
  /** Who planned it, as "you" or a name. */
  by: string;
  nameOf: (userId: string) => string;
  /** Shows the films. */
  onOpen: () => void;
  /** It was answered or called off, or is no longer what it was. */
  onChanged: () => void;
};

/**
 * `as const` keeps the keys as literal types. That lets the switch below pass 'accept' straight to
 * `run`, while 'counter' goes to `suggestAnother` and leaves the plan unanswered here.
 */
const ANSWERS = [
  { key: 'accept', label: "I'll be there" },
  { key: 'counter', label: 'Reschedule' },
] as const;

/** An evening that the two have planned, or that waits for an answer. */
export function WatchPlan({ plan: read, me, by, nameOf, onOpen, onChanged }: Props) {
  const { body } = useDev2();
  const { verified } = useCouplesInk();
  // The words ask for a width of 150 times this scale, so 300 at double text size. In the wrapping
  // head, the clock then drops to a line of its own when both no longer fit.
  const { fontScale } = useWindowDimensions();
  const now = useTick(read.startsAt.getTime());
  // Only an accepted plan is passed through `asShown` with the current time; one that still waits
  // for an answer is shown as it was read. Everything below uses `plan`, so that the texts, the
  // actions and the deeds speak of the same evening.
  const plan = read.status === 'accepted' ? asShown(read, now) : read;
  const { act, error } = usePlanActions(plan, 'watchPlan', onChanged);
  const [isBusy, setBusy] = useState(false);
  // `actions` is the single source for what the user may do. With `isAdmin` false, the partner's
  // accepted plan gets no Cancel.
  const { status, actions } = planCardView(plan, me, { now, isAdmin: false, nameOf });
  const [what, when] = [kindLabel(plan.kind), whenLabel(plan.startsAt, new Date(now))];
  // "Tomorrow at 19:00" gives "Tomorrow" for the kicker and "19:00" for the clock. This leans on
  // the wording of `whenLabel`: without " at " in it, `clock` would be undefined.
  const [day, clock] = when.split(' at ');
  // `by` can be "you" in either case; both give "You planned this", and a name is kept as it is
  // written.
  const planned = `${by.toLowerCase() === 'you' ? 'You' : by} planned this`;
  const can = (action: (typeof actions)[number]) => actions.includes(action);
  // 'open' among the actions stands for an evening that both agreed on: it brings the line with
  // the check mark as well as the Open button.
  const isSettled = can('open');

  // Busy from the press until `act` has finished, which disables the switch and the text actions,
  // so that a second tap can't send another answer meanwhile.
  async function run(deed: 'accept' | 'decline' | 'cancel') {
    setBusy(true);
    await act(deed);
    setBusy(false);
  }

  return (
    <RoomEmphasis look={can('accept') ? 'today' : 'flat'}>
      <View
        accessible
        role="group"
        accessibilityLabel={[what, when, planned, status].filter(Boolean).join('. ')}
        style={styles.head}
      >
        <View style={[styles.words, { flexBasis: 150 * fontScale }]}>
          <Kicker>{day}</Kicker>
          <DateTitle>{plan.weekly ? `${what}, every week` : what}</DateTitle>
          <DText s="small" color={body}>
            {planned}
          </DText>
        </View>
        <DateClock>{clock}</DateClock>
      </View>
      <View style={styles.foot}>
        {status !== null && (
          <DText s="body.sm" color={body} aria-live="polite">
            {status}
          </DText>
        )}
        {isSettled && (
          <View style={styles.settled}>
            <IconCheck size={14} color={verified} />
            <DText s="body.sm" color={body}>
              You're both going
            </DText>
          </View>
        )}
        {error !== null && <RoomError>{error}</RoomError>}
        {can('accept') && (
          <AnswerSwitch
            items={ANSWERS}
            value={null}
            disabled={isBusy}
            onChange={(answer) => (answer === 'accept' ? void run(answer) : suggestAnother(plan))}
          />
        )}
        {can('join') && <RoomButton label="Join" onPress={onOpen} />}
        {(isSettled || can('decline') || can('cancel')) && (
          <View style={styles.actions}>
            {can('decline') && <TextAction label="Decline" disabled={isBusy} onPress={() => void run('decline')} />}
            {isSettled && <TextAction label="Open" disabled={isBusy} onPress={onOpen} />}
            {can('cancel') && <TextAction label="Cancel" disabled={isBusy} onPress={() => void run('cancel')} />}
          </View>
        )}
      </View>
    </RoomEmphasis>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: space.g12, rowGap: space.g4 },
  words: { flexGrow: 1, flexShrink: 1, gap: space.g4 },
  foot: { gap: space.g10, marginTop: space.g12 },
  settled: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  actions: { flexDirection: 'row', justifyContent: 'center', columnGap: space.gutter },
});
