import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import type { Room } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { leaveRoom } from '@/rooms/roomsData';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { FinePrint, Said } from '@/ui/people/texts';
import { useBusy } from '@/ui/useBusy';
import { removeConnection } from '@/rooms/people/connections';

/** Ends the user's part in a room. A chat of two ends for both. */
export function LeaveRoom({ room }: { room: Room }) {
  const { connections, refresh } = useRoomStores();
  const finish = useFinishFlow();
  const [error, setError] = useState<string | null>(null);

  async function leave(): Promise<void> {
    setError(null);
    const connection = isDirect(room) && connections.get().find(({ roomId }) => roomId === room.id);
    try {
      await (connection ? removeConnection(connection.id) : leaveRoom(room.id));
    } catch (failure) {
      report(failure, 'members.act');
      setError("That didn't work. Nothing changed. Try again.");
      return;
    }
    finish('/signals', []); // also closes the screens beneath, which may be the room's own
    void refresh();
  }
  const { press } = useBusy(leave);

  return (
    <View style={styles.last}>
      <Said error centre>
        {error}
      </Said>
      <PButton kind="destroy" label={isDirect(room) ? 'End connection' : `Leave ${room.name}`} onPress={press} />
      <FinePrint centre>
        {isDirect(room)
          ? "Your chat with them is deleted too. They aren't told why."
          : "You'll stop seeing everyone here, and they'll stop seeing you."}
      </FinePrint>
    </View>
  );
}

const styles = StyleSheet.create({ last: { marginTop: pgap.block, gap: pgap.under } });
