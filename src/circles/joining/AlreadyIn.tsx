/*
 * Shown in place of the join offer when the peeked code belongs to a room the user is in. It says
 * that nothing changed and offers one button, which ends the current flow and opens that room.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useRooms } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { PlainCard } from '@/ui/people/cards';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import type { JoinPeek } from '../joinRequests';

/** The code is that of a room of the user's own. */
export function AlreadyIn({ peek: { kind, name, circle } }: { peek: JoinPeek }) {
  const { muted } = useDev2();
  const { roomOf } = useRooms();
  const finish = useFinishFlow();
  const isCouple = kind === 'couple';
  const open = () => (isCouple ? finish('/couples', FLOWS.partner) : finish(`/members/${circle}`, FLOWS.join));
  return (
    <PlainCard style={styles.card}>
      <DText s="card.title" aria-live="polite">
        You’re already in {isCouple ? 'this couples room' : (roomOf(circle ?? '')?.name ?? name)}.
      </DText>
      <DText s="body.sm" color={muted}>
        Nothing changed.
      </DText>
      <PButton
        kind="raised"
        label={isCouple ? 'Open your couples room' : 'Open circle'}
        onPress={open}
        style={styles.button}
      />
    </PlainCard>
  );
}

const styles = StyleSheet.create({
  card: { marginTop: pgap.card, gap: pgap.note },
  button: { marginTop: pgap.under },
});
