/*
 * Lists the people who ask to join, each as an AskCard with a button to let them in and one to
 * decline. The list, the answering and the messages about it come from useRequestAnswers; here
 * they are only put into words and laid out. The messages stand under the list, apart from the
 * cards they may be about.
 */
import { StyleSheet, View } from 'react-native';
import { MotionList, MotionRow } from '@/design/motion';
import { Acts, Pill } from '@/ui/classic/Pill';
import { Said } from '@/ui/classic/Said';
import type { JoinRequest } from '../joinRequests';
import { AskCard } from './AskCard';
import { type RequestListProps, useRequestAnswers } from '../joining/useRequestAnswers';

/** Who asks to be let in, in the classic look. */
export function JoinRequestList({ empty, ...asked }: RequestListProps) {
  const { list, said, error, answer } = useRequestAnswers(asked);
  // A list that hasn't come yet draws nothing, and an empty one draws `empty`. A message or an
  // error keeps the full layout even with no requests left, or the outcome of answering the last
  // one would vanish with its card.
  if (!list?.length && !said && !error) return list && <Said>{empty}</Said>;
  return (
    <View style={styles.column}>
      <MotionList>
        {list?.map((request) => (
          <MotionRow key={request.id}>
            <AskCard {...wordsFor(request)} face={{ letter: request.requesterName, tone: request.requesterTone }}>
              <Acts>
                <Pill kind="on" tall grow label="Let them in" onPress={() => answer(request, true)} />
                <Pill kind="out" tall grow label="Not now" onPress={() => answer(request, false)} />
              </Acts>
            </AskCard>
          </MotionRow>
        ))}
      </MotionList>
      <Said>{said}</Said>
      <Said error>{error}</Said>
    </View>
  );
}

/**
 * For Noor and a circle called Home this gives "Join request · Home", "Noor is asking to join" and
 * "Noor entered your circle's code." A kind other than 'couple' gets the circle's words. The date
 * follows the device's locale.
 */
function wordsFor({ kind, circleName, requesterName, expiresAt }: JoinRequest) {
  const isCouple = kind === 'couple';
  const code = isCouple ? 'couples' : "circle's";
  return {
    kind: isCouple ? 'Couples room' : `Join request · ${circleName}`,
    title: `${requesterName} ${isCouple ? 'wants to be your partner' : 'is asking to join'}`,
    body: `${requesterName} entered your ${code} code. Open until ${expiresAt.toLocaleDateString()}.`,
  };
}

const styles = StyleSheet.create({ column: { gap: 12 } });
