/*
 * Switches between the couple's calendar and their lists, with the chosen view held by the caller.
 */
import { View } from 'react-native';
import { RoomSegments } from '@/couples/kit';
import { useCouple } from '@/couples/room/CoupleContext';
import { ListsBody } from '../lists/ListsBody';
import { CalendarView } from './CalendarView';
import type { PlanView } from './planView';

type Props = { view: PlanView; onView: (view: PlanView) => void };

const VIEWS = [
  { key: 'calendar', label: 'Calendar' },
  { key: 'lists', label: 'Lists' },
] as const;

/** What the couple plans: one calendar for all of it, and their lists. */
export function Plans({ view, onView }: Props) {
  const { room, partner, me, myName } = useCouple();
  // The views below need all three, so nothing is drawn until the room, the partner and the reader
  // are known.
  if (!room || !partner || !me) return null;
  // Keying both views by room id remounts them when the room changes, so state from one room does
  // not carry into the next.
  return (
    <View style={{ gap: 16 }}>
      <RoomSegments items={VIEWS} value={view} onChange={onView} />
      {view === 'lists' ? (
        <ListsBody key={room.id} roomId={room.id} />
      ) : (
        <CalendarView key={room.id} roomId={room.id} me={me} myName={myName} partner={partner} />
      )}
    </View>
  );
}
