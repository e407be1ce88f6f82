import { router } from 'expo-router';
import { useBack } from '@/ui/back';
import { Segment3, type SharedView } from './goals/Segment3';

type Props = { value: Exclude<SharedView, 'goals'>; roomId: string };

/** From a circle's dates or lists to its other shared things. The goals are the screen behind. */
export function SharedSwitch({ value, roomId }: Props) {
  const leave = useBack().go;
  const show = (view: SharedView) => {
    if (view === 'goals') leave();
    else if (view !== value) router.replace({ pathname: `/${view}`, params: { room: roomId } });
  };
  return <Segment3 value={value} onChange={show} />;
}
