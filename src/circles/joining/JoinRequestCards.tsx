/*
 * Lists the people who ask to join a circle or to become a partner, each on a card with one button
 * to let them in and one to put them off. useRequestAnswers supplies the list and takes the
 * answers, and the message or error that it gives back stands below the cards. One lock from
 * useOneAtATime spans the whole list, so an answer under way holds up the buttons on the other
 * cards too. The card keeps no state of its own and hands its answer up as true or false.
 */
import { StyleSheet, View } from 'react-native';
import { MotionList, MotionRow } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { EmphasisCard, Pair } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PKicker, Said } from '@/ui/people/texts';
import { openUntil } from '../joinLines';
import type { JoinRequest } from '../joinRequests';
import { useOneAtATime } from '../useOneAtATime';
import { type RequestListProps, useRequestAnswers } from './useRequestAnswers';

/** Who asks to be let in, to be answered in place. */
export function JoinRequestCards({ empty, unread, ...asked }: RequestListProps) {
  const { list, isUnread, said, error, answer } = useRequestAnswers(asked);
  // The lock is keyed by request id. While the answer to request A runs, A's card is busy and
  // disabled, and B's card is disabled without looking busy.
  const { running, run } = useOneAtATime();
  // Leaves early only when there is neither a card nor a message to show. Once the last card has
  // gone, said or error still needs the column below, so the empty text must not take its place. A
  // list that is still null, with isUnread false, shows nothing.
  if (!list?.length && !said && !error) return isUnread ? <Said error>{unread}</Said> : list && <Said>{empty}</Said>;
  return (
    <View style={styles.column}>
      <MotionList>
        {list?.map((request) => (
          <MotionRow key={request.id}>
            <JoinRequestCard
              request={request}
              busy={running === request.id}
              disabled={running !== null}
              onAnswer={(accept) => void run(request.id, () => answer(request, accept))}
            />
          </MotionRow>
        ))}
      </MotionList>
      <Said>{said}</Said>
      <Said error>{error}</Said>
    </View>
  );
}

type CardProps = { request: JoinRequest; busy: boolean; disabled: boolean; onAnswer: (accept: boolean) => void };

function JoinRequestCard({ request, busy, disabled, onAnswer }: CardProps) {
  const { muted } = useDev2();
  const { kind, circleName, requesterName, requesterTone, expiresAt } = request;
  // Every kind other than 'couple' is worded as a circle and mentions circleName.
  const isCouple = kind === 'couple';
  return (
    <EmphasisCard>
      <View
        accessible
        role="group"
        accessibilityLabel={`${requesterName} is asking to ${isCouple ? 'be your partner' : `join ${circleName}`}`}
        style={styles.head}
      >
        <Face size={30} name={requesterName} tone={requesterTone} ringed />
        <PKicker text style={styles.kicker}>
          {isCouple ? 'Asking to be your partner' : `Asking to join · ${circleName}`}
        </PKicker>
      </View>
      <DText s="card.title" style={styles.title}>
        {requesterName} entered your {isCouple ? 'couples' : 'circle’s'} code.
      </DText>
      <DText s="last" color={muted} style={styles.end}>
        {openUntil(expiresAt)}
      </DText>
      <Pair style={styles.buttons}>
        <PButton small label="Let them in" busy={busy} disabled={disabled} onPress={() => onAnswer(true)} />
        <PButton small kind="sunken" label="Not now" disabled={disabled} onPress={() => onAnswer(false)} />
      </Pair>
    </EmphasisCard>
  );
}

const styles = StyleSheet.create({
  column: { gap: pgap.cards },
  head: { flexDirection: 'row', alignItems: 'center', gap: pgap.row },
  kicker: { flex: 1 },
  title: { marginTop: pgap.row },
  end: { marginTop: pgap.note },
  buttons: { marginTop: pgap.sheet },
});
