/*
 * Says why an outbox item is stuck and offers the ways out of it. It keeps no state: the reason
 * comes from the item, and both chips act on the outbox by the item's `localId`.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { ActionChip } from '@/ui/classic/ActionChip';
import { useMomentOutboxStores } from '../outbox/MomentOutboxContext';
import type { MomentOutboxItem } from '../outbox/momentOutboxItem';

/** Why a moment didn't send, and what can be done about it. */
export function StuckLine({ item }: { item: MomentOutboxItem }) {
  const { warning } = useDev2();
  const { retry, discard } = useMomentOutboxStores();
  // Trying again is offered in the state 'failed' alone. In another state, such as 'refused',
  // Discard is the one way out. Without a reason in `why`, a general sentence takes its place.
  const { localId, state, why } = item;
  return (
    <View style={styles.line}>
      <DText s="small" color={warning} aria-live="assertive">
        {why ?? "Your moment didn't send."}
      </DText>
      <View style={styles.chips}>
        {state === 'failed' && <ActionChip label="Try again" onPress={() => retry(localId)} />}
        <ActionChip label="Discard" tone="danger" onPress={() => discard(localId)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { gap: space.g8 },
  chips: { flexDirection: 'row', gap: space.g8 },
});
