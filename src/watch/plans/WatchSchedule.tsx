/*
 * Reads the plans of a room, shows the live watches as cards, and offers a way to add one while
 * `canPlanAnother` allows it. Sending from the form and answering on a card both end in the same
 * `load`, whose new answer redraws the list. The form can vanish through that reading, so its last
 * result is held here and shown in its place.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CallPlan } from '@/calls/callPlan';
import { roomPlans } from '@/calls/callPlans';
import { canPlanAnother } from '@/calls/plans/planRules';
import { RoomSkeleton } from '@/couples/kit/feedback';
import { DashedAdd } from '@/couples/kit/rows';
import { MotionList, MotionRow } from '@/design/motion/MotionList';
import { useTick } from '@/design/theme/useTick';
import { space } from '@/design/tokens/dev2Scales';
import { useReading } from '@/rooms/useReading';
import { Outcome, type Told } from './Outcome';
import { PlanForm } from './PlanForm';
import { WatchPlan } from './WatchPlan';

type Props = {
  /** A room for two. */
  roomId: string;
  me: string;
  /** The partner's name. */
  partner: string;
  nameOf: (userId: string) => string;
  /** Shows the films. */
  onOpen: () => void;
};

/** When the two watch next, and a way to plan that. */
export function WatchSchedule({ roomId, me, partner, nameOf, onOpen }: Props) {
  const [isOpen, setOpen] = useState(false);
  // Held above the form: "Sent." has to stay on the screen after the new plan's card has pushed
  // the form out.
  const [told, setTold] = useState<Told>(null);
  // The tick draws this again as time passes, so whether another plan fits is judged by the
  // current time and not by that of the reading.
  const now = useTick();
  const invitation = `Pick a time, ${partner} answers on the card`;
  // `load` reads the plans again. The skeleton shows only before the first answer or error; after
  // an error without an answer the list is empty.
  const { answer, error, load } = useReading(() => roomPlans(roomId), 'watch.plans');
  if (!answer && !error) {
    return (
      <View style={styles.parts}>
        <RoomSkeleton rows={1} label="Loading your plans" />
      </View>
    );
  }
  const plans = livePlans(answer ?? []);

  return (
    <View style={styles.parts}>
      <MotionList>
        {plans.map((plan) => (
          <MotionRow key={plan.id}>
            <WatchPlan
              plan={plan}
              me={me}
              by={plan.createdBy === me ? 'you' : nameOf(plan.createdBy)}
              nameOf={nameOf}
              onOpen={onOpen}
              onChanged={() => void load()}
            />
          </MotionRow>
        ))}
      </MotionList>
      {!canPlanAnother(plans, now) ? (
        <Outcome told={told} />
      ) : isOpen ? (
        <PlanForm roomId={roomId} partner={partner} told={told} onTold={setTold} onSent={load} />
      ) : (
        <>
          <DashedAdd
            large
            title="Plan a watch"
            detail={invitation}
            accessibilityLabel={`Plan a watch. ${invitation}`}
            onPress={() => setOpen(true)}
          />
          <Outcome told={told} />
        </>
      )}
    </View>
  );
}

/**
 * Keeps watches that are proposed or accepted, the earliest first; a video call in the same room
 * is dropped. `filter` makes a new array, so the sort leaves the reading's own answer in its
 * order.
 */
const livePlans = (plans: readonly CallPlan[]): CallPlan[] =>
  plans
    .filter(({ kind, status }) => kind === 'watch' && (status === 'proposed' || status === 'accepted'))
    .sort((a, b) => a.startsAt.getTime() - b.startsAt.getTime());

const styles = StyleSheet.create({ parts: { gap: space.g12, marginTop: space.g18 } });
