/*
 * Chooses a room, reads its ledger and turns the entries into what the distance view and its list
 * draw. The user's own entry gives the cell that the others are placed against, and the other
 * entries become people on the field and rows in the list. All of these go by the same `now`, so
 * that field and list agree on which fixes are still live.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useAuth } from '@/account/AuthContext';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { NoCircle, Waiting } from '@/ui/routeStates';
import { useBack } from '@/ui/back';
import { useMyPoint } from './beacon/useMyPoint';
import { DistanceList } from './distance/DistanceList';
import { distancesIn, liveFixOf } from './distance/distances';
import { DistanceView } from './distance/DistanceView';
import { streetPersonOf, UNNAMED_AREA } from './distance/streetPerson';
import { useHomeTime } from './home/useHomeTime';
import { useMyFace } from './home/useMyFace';
import { useLight } from './LightContext';

/** How far the people of a room are: of the one that the address names, or of the first circle. */
export function DistanceScreen() {
  const { room: id } = useLocalSearchParams<{ room?: string }>();
  const { roomOf, rooms, loaded, failed } = useRooms();
  // An address without a room, or with one that `roomOf` does not find, falls back to the first
  // room.
  const room = (id && roomOf(id)) || rooms[0];
  // The key remounts the screen for another room, so no state of the last one carries over.
  if (room) return <DistancesOf key={room.id} room={room} />;
  // After a failed load an empty list proves nothing, so it goes on waiting instead of saying that
  // there is no circle.
  return loaded && !failed ? <NoCircle title="Distance" /> : <Waiting title="Distance" label="Loading distances" />;
}

function DistancesOf({ room }: { room: Room }) {
  const back = useBack();
  const userId = useAuth().session?.user.id;
  const ledger = useLedger(room.id);
  const { entries, readFor, error } = ledger;
  const now = useHomeTime(ledger);
  const { darkUntil } = useLight();
  const self = entries.find(({ isSelf }) => isSelf);
  const others = entries.filter(({ isSelf }) => !isSelf);
  const exactShown = others.some((entry) => liveFixOf(entry, now));
  const point = useMyPoint(exactShown);
  const myCell = self?.geohash6 ?? null;
  const isPaused = darkUntil !== null && darkUntil.getTime() > now;
  const isKnown = readFor === room.id || entries.length > 0; // without a connection, from last time
  // A label wins; a cell without one gets the general name; with neither it stays null, which
  // means that no place is shared.
  const myPlace = self?.placeLabel ?? (myCell && UNNAMED_AREA);
  return (
    <DistanceView
      onBack={() => (back.show ? back.go() : router.replace('/sky'))}
      exactShown={exactShown}
      field={{
        seed: userId ?? room.id,
        me: useMyFace(self),
        myPlace: isPaused ? 'Paused' : isKnown ? myPlace : '', // until then nobody knows whether there is one
        people: others.map((entry) => streetPersonOf(entry, myCell, now)),
      }}
    >
      <DistanceList
        {...distancesIn(others, point, now)}
        measurable={myCell !== null || exactShown}
        unread={isKnown ? undefined : error}
      />
    </DistanceView>
  );
}
