/*
 * Shows planned calls above the history of past ones, and lets the user call back or schedule
 * another. The first plan gets a full card and the rest get short banners, in the order the parent
 * hands them over. The parent owns the plans and the problem text; onChanged is how the card asks
 * for a fresh look. The name of the first plan's creator is looked up separately, since a plan
 * carries only an id.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { useCalls } from '@/calls/CallContext';
import type { CallTarget } from '@/calls/callTarget';
import { CallHistory } from '@/calls/CallHistory';
import type { CallPlan } from '@/calls/callPlan';
import { PlanCard } from '@/calls/PlanCard';
import { kindLabel, whenLabel } from '@/calls/planWords';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { DText } from '@/design/type/DText';
import { Banner } from '@/presence/home/kit/Banner';
import { roomMembers } from '@/rooms/members';
import { useRooms } from '@/rooms/RoomsContext';
import { Button } from '@/ui/dev2/Button';
import { openPlan } from './openPlan';
import { placeOf } from './planRules';

/**
 * While plans is null they are not known yet, so neither a card nor "No calls scheduled." shows;
 * an empty array does show that line.
 */
type Props = { plans: readonly CallPlan[] | null; problem: string | null; onChanged: () => void };

/** The calls that are planned, and those that were. */
export function CallsList({ plans, problem, onChanged }: Props) {
  const p = useDev2();
  const now = new Date(useTick());
  const me = useAuth().session?.user.id ?? null;
  const { allRooms, connections } = useRooms();
  const { dial } = useCalls();
  // With null or an empty list, first is undefined and others is empty, so usePlanner has to
  // accept a missing plan: a hook cannot be skipped.
  const [first, ...others] = plans ?? [];
  const planner = usePlanner(first, me);
  const place = ({ roomId }: CallPlan) => placeOf(roomId, allRooms, connections);

  async function callBack(target: CallTarget, media: 'audio' | 'video') {
    const outcome = await dial(target, media);
    // A target that is a group and has no toUser opens the group screen; anything else opens
    // /call/audio or /call/video. Outcomes not named here leave the user on this list.
    if (outcome === 'ringing') router.navigate(target.group && !target.toUser ? '/call/group' : `/call/${media}`);
    if (outcome === 'failed' || outcome === 'dark') router.navigate(`/thread/${target.id}`); // which says why
  }

  return (
    <>
      {problem !== null && (
        <DText s="body.sm" color={p.warning} aria-live="assertive">
          {problem}
        </DText>
      )}
      {first && (
        <PlanCard
          plan={first}
          me={me}
          by={first.createdBy === me ? 'you' : (planner ?? 'someone in it')}
          where={place(first)}
          nameOf={() => 'them'}
          isAdmin={allRooms.find(({ id }) => id === first.roomId)?.isAdmin ?? false}
          onOpen={() => openPlan(first)}
          onChanged={onChanged}
        />
      )}
      {plans?.length === 0 && (
        <DText s="body.sm" color={p.faint}>
          No calls scheduled.
        </DText>
      )}
      {others.map((plan) => (
        <Banner
          key={plan.id}
          kicker={whenLabel(plan.startsAt, now)}
          title={`${kindLabel(plan.kind)} · ${place(plan)}`}
          onAction={() => openPlan(plan)}
        />
      ))}
      <CallHistory onCallBack={(target, media) => void callBack(target, media)} />
      <Button variant="secondary" label="Schedule a call" onPress={() => router.navigate('/call/schedule')} />
    </>
  );
}

/** The name of whoever planned the call, if it wasn't the user. */
function usePlanner(plan: CallPlan | undefined, me: string | null): string | null {
  const { roomId, createdBy } = plan ?? {};
  const [found, setFound] = useState<{ userId: string; name: string } | null>(null);
  useEffect(() => {
    // There is nothing to look up for the user's own plan, as the card says "you" there.
    if (!roomId || !createdBy || !me || createdBy === me) return;
    // An answer that arrives after the plan has changed or the list has gone is dropped by this
    // flag.
    let isCurrent = true;
    const take = (people: { userId: string; name: string }[]) =>
      isCurrent && setFound(people.find(({ userId }) => userId === createdBy) ?? null);
    const release = eachTimeOnline(() => roomMembers(roomId).then(take, reported('calls.planner')));
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId, createdBy, me]);
  // found may still hold the creator of an earlier plan until the next answer comes, so the ids
  // are compared before the name is used. With no plan and nothing found, both sides are undefined
  // and the result is still null.
  return found?.userId === createdBy ? (found?.name ?? null) : null;
}
