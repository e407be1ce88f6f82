import { useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useState } from 'react';
import { CouplesRoom } from '@/design/theme/stages';
import { planViewOf } from '@/plans/couple/planView';
import { PLACES, type PlaceKey } from '../kit/places';
import { AwaitedRoom, NoRoom, WaitingRoom } from './Before';
import { isAwaited } from './CoupleAwaited';
import { useCouple } from './CoupleContext';
import { OpenRoom } from './OpenRoom';

type Asked = { place?: string; plan?: string };

const placeOf = (param: string | undefined): PlaceKey => PLACES.find(({ key }) => key === param)?.key ?? 'chat';

/** The couple's home: the room of the two, or the way there. */
export function CouplesHome() {
  const { phase, room, partner, accent, reload } = useCouple();
  const asked = useLocalSearchParams<Asked>();
  const [place, setPlace] = useAsked(asked.place, placeOf);
  const [plan, setPlan] = useAsked(asked.plan, planViewOf);
  useFocusEffect(useCallback(() => reload(), [room?.id]));

  if (isAwaited(phase)) return <AwaitedRoom />;
  if (!room) return <NoRoom />;
  if (!partner) return <WaitingRoom roomId={room.id} />;
  return (
    <CouplesRoom shared={accent} watch={place === 'watch'}>
      <OpenRoom place={place} onPlace={setPlace} plan={plan} onPlan={setPlan} />
    </CouplesRoom>
  );
}

/** What the address asks for, until the user chooses something else. An address that asks for the same changes nothing. */
function useAsked<T>(param: string | undefined, read: (param: string | undefined) => T) {
  const [last, setLast] = useState(param);
  const [value, setValue] = useState(() => read(param));
  if (last !== param) {
    setLast(param);
    if (param) setValue(() => read(param));
  }
  return [value, (next: T) => setValue(() => next)] as const;
}
