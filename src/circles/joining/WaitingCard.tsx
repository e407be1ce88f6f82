/*
 * Gives the waiting cards their common shape: a kicker, a sentence, a note if there is one, and
 * the actions as children. YesOrNo is the action for things that are answered either way, and
 * turns its two buttons into true or false for the parent's onAnswer. Strong sets a name apart
 * within the sentence.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { Pair, PlainCard } from '@/ui/people/cards';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PKicker } from '@/ui/people/texts';
import { useOneAtATime } from '../useOneAtATime';

/**
 * words takes elements as well as text, so a name in it can be Strong. Without a note, or with an
 * empty one, its line is left out.
 */
type WaitingCardProps = { kicker: string; words: ReactNode; note?: string; children: ReactNode };

/** Something that waits for an answer, and under it what can be done. */
export function WaitingCard({ kicker, words, note, children }: WaitingCardProps) {
  const { faint } = useDev2();
  return (
    <PlainCard style={styles.card}>
      <PKicker>{kicker}</PKicker>
      <DText>{words}</DText>
      {note && (
        <DText s="last" color={faint}>
          {note}
        </DText>
      )}
      {children}
    </PlainCard>
  );
}

/** A name in a sentence. */
export const Strong = ({ children }: { children: ReactNode }) => <Text style={faceOf('600')}>{children}</Text>;

/** Yes or no, once. */
export function YesOrNo({ no, onAnswer }: { no: string; onAnswer: (accept: boolean) => Promise<void> }) {
  // The key tells which button was pressed: after "Accept" it is 'yes', so that button alone is
  // busy.
  const { running, run } = useOneAtATime<'yes' | 'no'>();
  // Both buttons are disabled while either answer runs, so a yes can't be followed by a no before
  // it has ended.
  const disabled = running !== null;
  return (
    <Pair style={styles.buttons}>
      <PButton
        small
        label="Accept"
        busy={running === 'yes'}
        disabled={disabled}
        onPress={() => void run('yes', () => onAnswer(true))}
      />
      <PButton
        small
        kind="sunken"
        label={no}
        busy={running === 'no'}
        disabled={disabled}
        onPress={() => void run('no', () => onAnswer(false))}
      />
    </Pair>
  );
}

const styles = StyleSheet.create({ card: { gap: pgap.note }, buttons: { marginTop: pgap.under } });
