/*
 * Chooses what the couple's home shows: the awaited room, no room, a room still without a partner,
 * or the open room. The order of the checks matters, since each one relies on those before it
 * having been ruled out. Which place and which plan are open is kept here, fed by the address
 * through `useAsked` and changed by the user inside `OpenRoom`.
 */
import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useState } from 'react';
import { CouplesRoom } from '@/design/theme/stages';
import { planViewOf } from '@/plans/couple/planView';
import { useNews } from '@/ui/useNews';
import { PLACES, type PlaceKey } from '../kit/places';
import { AwaitedRoom, NoRoom, WaitingRoom } from './Before';
import { isAwaited } from './CoupleAwaited';
import { useCouple } from './CoupleContext';
import { OpenRoom } from './OpenRoom';
import { togetherLine } from './pairName';

type Asked = { place?: string; plan?: string };

/**
 * An unknown or absent place falls back to the chat: `attic` matches no key and gives `chat`.
 */
const placeOf = (param: string | undefined): PlaceKey => PLACES.find(({ key }) => key === param)?.key ?? 'chat';

/** The couple's home: the room of the two, or the way there. */
export function CouplesHome() {
  const { phase, room, partner, accent, reload } = useCouple();
  const [place, setPlace] = useAsked('place', placeOf);
  const [plan, setPlan] = useAsked('plan', planViewOf);
  // Keyed by the room's id and not by `reload`, which is a new function at every render of the
  // provider: as a dependency it would set off read after read.
  useFocusEffect(useCallback(() => reload(), [room?.id]));
  useNews(isAwaited(phase) || !room ? undefined : togetherLine(partner));

  if (isAwaited(phase)) return <AwaitedRoom />;
  if (!room) return <NoRoom />;
  if (!partner) return <WaitingRoom roomId={room.id} />;
  return (
    <CouplesRoom shared={accent} watch={place === 'watch'}>
      <OpenRoom place={place} onPlace={setPlace} plan={plan} onPlan={setPlan} />
    </CouplesRoom>
  );
}

/** What the address asks for, until the user chooses something else. It may ask for the same again afterwards. */
function useAsked<T>(name: keyof Asked, read: (param: string | undefined) => T) {
  const param = useLocalSearchParams<Asked>()[name];
  const [last, setLast] = useState(param);
  const [value, setValue] = useState(() => read(param));
  // Compared during render, so a new address takes effect without a frame of the old value. A
  // param that has gone is noted but leaves the value alone, which lets the user's choice survive
  // the clearing in `choose`.
  if (last !== param) {
    setLast(param);
    if (param) setValue(() => read(param));
  }
  function choose(next: T) {
    setValue(() => next);
    // Clearing the param makes the same address a change again later: `memories`, then a tap on
    // Plans, then `memories` once more opens Memories twice.
    if (param) router.setParams({ [name]: undefined });
  }
  return [value, choose] as const;
}
