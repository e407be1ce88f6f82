import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { unblockPerson } from '@/rooms/people/blocks';
import { useRoomStores } from '@/rooms/RoomsContext';
import { Ended } from './Ended';

type Props = { userId: string; name: string; bottom?: number };

/** Stands in the composer's place in the chat with somebody whom the user has blocked: nothing would reach them. */
export function Blocked({ userId, name, bottom }: Props) {
  const p = useDev2();
  const { refresh } = useRoomStores();
  const [isWorking, setWorking] = useState(false);
  const [error, setError] = useFailure();

  async function unblock() {
    setWorking(true);
    setError(null);
    try {
      await unblockPerson(userId);
      void refresh();
    } catch (failure) {
      report(failure, 'thread.unblock');
      setError(humanError(failure, `${name} wasn't unblocked. Try again.`));
    }
    setWorking(false);
  }

  return (
    <Ended why={error ?? `You blocked ${name}.`} bottom={bottom}>
      <Press accessibilityRole="button" busy={isWorking} hitSlop={6} onPress={() => void unblock()} style={styles.way}>
        <DText s="body.sm" weight="600" color={p.accent.text}>
          Unblock
        </DText>
      </Press>
    </Ended>
  );
}

const styles = StyleSheet.create({
  way: { alignSelf: 'center', paddingVertical: space.g8, paddingHorizontal: space.g14 },
});
