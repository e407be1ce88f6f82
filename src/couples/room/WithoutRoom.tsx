import { Redirect } from 'expo-router';
import { RoomPage } from '../kit/RoomPage';
import { CoupleAwaited, isAwaited } from './CoupleAwaited';
import { useCouple } from './CoupleContext';

type Props = {
  title: string;
  /** The room goes before its screen does, and whoever leaves it is led elsewhere. */
  isLeaving?: boolean;
};

/** What a page of the couple's room shows without one: that it is still awaited, or else the way to where one begins. */
export function WithoutRoom({ title, isLeaving = false }: Props) {
  const { phase } = useCouple();
  if (isLeaving) return <RoomPage title={title}>{null}</RoomPage>;
  if (!isAwaited(phase)) return <Redirect href="/couples" />;
  return (
    <RoomPage title={title}>
      <CoupleAwaited />
    </RoomPage>
  );
}
