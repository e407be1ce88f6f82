/*
 * Asks for confirmation and then takes the user out of a room, or deletes the connection behind a
 * chat of two. The sheet is mounted just while the question is open. Once the backend call
 * succeeds, the flow is finished and the rooms are read again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAttempt } from '@/details/info/useAttempt';
import { ConfirmSheet } from '@/details/kit/ConfirmSheet';
import { leaveWords } from '@/rooms/leaveWords';
import { removeConnection } from '@/rooms/people/connections';
import type { Room } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { leaveRoom } from '@/rooms/roomsData';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { FinePrint } from '@/ui/people/texts';

type Props = {
  room: Room;
  /** The names of the others; null until they are known. */
  others: readonly string[] | null;
};

/** Ends the user's part in a room. A chat of two ends for both. */
export function LeaveRoom({ room, others }: Props) {
  const [isAsking, setAsking] = useState(false);
  const label = isDirect(room) ? 'End connection' : `Leave ${room.name}`;
  return (
    <View style={styles.last}>
      <PButton kind="destroy" label={label} onPress={() => setAsking(true)} />
      <FinePrint centre>
        {isDirect(room)
          ? "Your chat with them is deleted too. They aren't told why."
          : "You'll stop seeing everyone here, and they'll stop seeing you."}
      </FinePrint>
      {isAsking && <Question room={room} others={others} onCancel={() => setAsking(false)} />}
    </View>
  );
}

/**
 * Mounted anew for each question, so an error from an earlier try is gone when the user asks
 * again.
 */
function Question({ room, others, onCancel }: Props & { onCancel: () => void }) {
  const { connections, refresh } = useRoomStores();
  const finish = useFinishFlow();
  const { error, attempt } = useAttempt();

  async function leave(): Promise<void> {
    // False for a circle, and undefined for a chat whose connection isn't in the store. Both lead
    // to `leaveRoom` below.
    const connection = isDirect(room) && connections.get().find(({ roomId }) => roomId === room.id);
    // Awaited before the screens close: if this throws, `finish` isn't reached and the sheet can
    // show the error.
    await (connection ? removeConnection(connection.id) : leaveRoom(room.id));
    finish('/signals', []); // also closes the screens beneath, which may be the room's own
    // Not awaited, since the user has already moved on.
    void refresh();
  }

  const left = isDirect(room) ? 'Chat deleted' : `You left ${room.name}`;
  return (
    <ConfirmSheet
      {...leaveWords(room, others)}
      error={error}
      onConfirm={() => attempt(leave, 'members.leave', "That didn't work. Nothing changed. Try again.", left)}
      onCancel={onCancel}
    />
  );
}

const styles = StyleSheet.create({ last: { marginTop: pgap.block, gap: pgap.under } });
