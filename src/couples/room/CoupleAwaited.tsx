/*
 * Gives the couple's screens a common answer for the time when the room's members aren't known: a
 * skeleton, or the error with a retry that calls the context's `reload`. Screens test the phase
 * with `isAwaited` and draw `CoupleAwaited` while it holds.
 */
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { RoomButton } from '../kit/buttons';
import { RoomSkeleton } from '../kit/feedback';
import { type CouplePhase, useCouple } from './CoupleContext';

/** Whether it isn't known who is in the room. Until then its screens show `CoupleAwaited`, and claim nothing. */
export const isAwaited = (phase: CouplePhase): boolean => phase === 'loading' || phase === 'error';

export function CoupleAwaited({ label = 'Loading' }: { label?: string }) {
  const { phase, error, reload } = useCouple();
  const { body } = useDev2();
  // Any phase but "error" gets the skeleton, so callers should check `isAwaited` first: in "none"
  // or "waiting" it would stand there without end.
  if (phase !== 'error') return <RoomSkeleton label={label} />;
  return (
    <View style={styles.failed}>
      <DText color={body} accessibilityLiveRegion="assertive">
        {humanError(error, "We couldn't load your couples room. Try again.")}
      </DText>
      <RoomButton variant="quiet" label="Try again" onPress={reload} />
    </View>
  );
}

const styles = StyleSheet.create({ failed: { gap: 18 } });
