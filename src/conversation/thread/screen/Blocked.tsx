/*
 * Tells the user that they blocked this person and offers to undo it. A press runs through
 * `useBusy`, which marks the button busy, and `useAttempt`, whose error takes the place of the
 * explanation until it is cleared.
 */
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useAttempt } from '@/details/info/useAttempt';
import { unblockPerson } from '@/rooms/people/blocks';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useBusy } from '@/ui/useBusy';
import { Ended } from './Ended';

type Props = { userId: string; name: string; bottom?: number };

/** Stands in the composer's place in the chat with somebody whom the user has blocked: nothing would reach them. */
export function Blocked({ userId, name, bottom }: Props) {
  const p = useDev2();
  const { refresh } = useRoomStores();
  const { error, attempt } = useAttempt();

  // The refresh starts only after the unblocking went through, and isn't waited for: the attempt's
  // outcome rests on `unblockPerson` alone. If that throws, the rooms aren't refreshed.
  async function unblock() {
    await unblockPerson(userId);
    void refresh();
  }
  const { busy, press } = useBusy(() =>
    attempt(unblock, 'thread.unblock', `${name} wasn't unblocked. Try again.`, `${name} is unblocked`),
  );

  return (
    <Ended why={error ?? `You blocked ${name}.`} bottom={bottom}>
      <Press accessibilityRole="button" busy={busy} hitSlop={6} onPress={press} style={styles.way}>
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
