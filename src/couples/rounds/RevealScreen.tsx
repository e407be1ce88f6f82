/*
 * Takes a round's key from the route and leads it through its stages: waiting for the couple, a
 * note when the round can't be shown, the question with its form, then the answers. `RevealScreen`
 * settles who is asked and whether the round belongs to them, `Round` holds the state from
 * `useRound`, and `Answered` takes over once the user's own answer or skip is there. Sending
 * doesn't switch the view by itself: the switch follows from `mine` appearing.
 */
import { useLocalSearchParams } from 'expo-router';
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion/Enter';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { AsWritten } from '@/design/type/leftToRight';
import { Kicker } from '@/design/type/headings';
import { screenReader } from '@/platform/keys/screenReader';
import { useBack } from '@/ui/back';
import { noteFirstAnswer } from '../data/firstAnswers';
import { parseRound } from '../data/rounds';
import { RoomButton, TextAction } from '../kit/buttons';
import { RoomCard, RoomEmphasis } from '../kit/cards';
import { RoomError, RoomNote, RoomSkeleton } from '../kit/feedback';
import { CentredHeader } from '../kit/headers';
import { roomSpace, roomType } from '../kit/plans/sizes';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';
import { CoupleAwaited, isAwaited } from '../room/CoupleAwaited';
import { useCouple } from '../room/CoupleContext';
import { AnswerForm, forgetWords } from './AnswerForm';
import { type AskedRound, deckTitle, isSubject, type Pair, questionOf, saidIn, verdictOf } from './roundWords';
import { useRound } from './useRound';

/** Asks one question of both, and shows both answers once there are two. */
export function RevealScreen() {
  const { round: key = '' } = useLocalSearchParams<{ round?: string }>();
  const { phase, room, me, myName, partner } = useCouple();
  const round = parseRound(key, room?.id ?? ''); // its deck is known before the room is
  // Trivia is turned away further down, and so is a key that can't be parsed; both are headed
  // `Question`.
  const title = round && round.deck !== 'trivia' ? deckTitle[round.deck] : 'Question';
  if (isAwaited(phase)) {
    return (
      <Stage title={title}>
        <CoupleAwaited />
      </Stage>
    );
  }
  // A round without a subject passes as it is. One with a subject has to name the user or the
  // partner, so a round about someone outside the pair ends at the note.
  const isOurs = round && (!('subject' in round) || [me, partner?.userId].includes(round.subject));
  if (!room || !partner || !me || !isOurs || round.deck === 'trivia') {
    return (
      <Stage title={title}>
        <RoomNote center>This question isn't here any more.</RoomNote>
      </Stage>
    );
  }
  // The key mounts `Round` anew when the route names another round, so that no state or effect
  // carries over from the last one.
  return <Round key={key} round={round} pair={{ roomId: room.id, me, myName, partnerName: partner.name }} />;
}

function Stage({ title, children }: { title: string; children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <RoomScreen>
      <CentredHeader title={title} />
      <RoomBody bottom={bottom + 40}>
        <Enter style={styles.column}>{children}</Enter>
      </RoomBody>
    </RoomScreen>
  );
}

function Round({ round, pair }: { round: AskedRound; pair: Pair }) {
  // `send` takes the given answer; called without one, it skips the round.
  const { mine, theirs, loading, partner, lines, isSending, error, send } = useRound(pair.roomId, pair.me, round);
  const { partnerName } = pair;
  const isAnswered = Boolean(mine);
  // The draft goes only when the answer is known to be there, not on pressing send, so the words
  // outlast a failed send. An answer found on opening the round clears it too.
  useEffect(() => void (isAnswered && forgetWords(round)), [isAnswered]);
  return (
    <Stage title={deckTitle[round.deck]}>
      <DText
        weight="300"
        accessibilityRole="header"
        maxFontSizeMultiplier={1.25}
        style={[roomType.head32, styles.centred]}
      >
        {questionOf(round, pair)}
        {round.deck === 'rather' && <Text style={faceOf('600')}>…</Text>}
      </DText>
      {loading ? (
        <RoomSkeleton rows={2} label="Loading" />
      ) : mine ? (
        <Answered round={round} pair={pair} mine={mine} theirs={theirs} partner={partner} />
      ) : (
        <>
          <AnswerForm
            round={round}
            pair={pair}
            note={partner === 'answered' ? `${partnerName} picked one. Pick yours to see.` : undefined}
            lines={lines}
            busy={isSending}
            onSend={(given) => void send(given)}
          />
          {error && <RoomError>{error}</RoomError>}
          <View>
            <TextAction label="Skip this one" disabled={isSending} onPress={() => void send()} />
            {partner === 'none' && (
              <RoomNote center faint>
                {`${partnerName} won't see your answer until they've answered too.`}
              </RoomNote>
            )}
          </View>
        </>
      )}
    </Stage>
  );
}

type State = ReturnType<typeof useRound>;
type AnsweredProps = {
  round: AskedRound;
  pair: Pair;
  mine: NonNullable<State['mine']>;
  theirs: State['theirs'];
  partner: State['partner'];
};

function Answered({ round, pair, mine, theirs, partner }: AnsweredProps) {
  const { go: back } = useBack();
  const { partnerName } = pair;
  // The partner's answer decides when it is there; without it the reported status does, so a skip
  // shows even while `theirs` is empty.
  const isSkipped = theirs ? theirs.skipped : partner === 'skipped';
  const verdict = theirs && !isSkipped ? verdictOf(round, mine, theirs) : null;
  // Stays null unless both have answered without skipping, so nothing is announced on a skip. The
  // effect below runs again only when the sentence changes, not at each render.
  const revealed = theirs && !isSkipped && !mine.skipped ? `${partnerName}: ${saidIn(round, theirs, pair)}` : null;
  useEffect(() => void (revealed && screenReader.announce(revealed)), [revealed]);
  // True only while the user has answered and the partner has neither answered nor skipped. The
  // change to false is passed on as well, so `noteFirstAnswer` hears of the end of the wait.
  const isWaiting = !theirs && !isSkipped && !mine.skipped;
  useEffect(() => void noteFirstAnswer(pair.roomId, round.round, isWaiting), [pair.roomId, round.round, isWaiting]);
  // Has to stay below the effects, as hooks must run in the same order at every render. It also
  // keeps the partner's words off the screen for a user who skipped.
  if (mine.skipped) return <RoomNote center>You skipped this one.</RoomNote>;
  return (
    <>
      <Said name={pair.myName} words={saidIn(round, mine, pair)} />
      {isSkipped ? (
        <RoomNote center>{`${partnerName} skipped this one.`}</RoomNote>
      ) : theirs ? (
        <Said name={partnerName} words={saidIn(round, theirs, pair)} />
      ) : (
        <RoomNote center>
          {round.deck === 'truths' && isSubject(round, pair.me)
            ? `Sent. Now ${partnerName} has to find the lie.`
            : `Sent. ${partnerName} hasn't answered yet.`}
        </RoomNote>
      )}
      {verdict && (
        <RoomEmphasis>
          <DText aria-live="polite" style={[roomType.title18, styles.centred]}>
            {verdict}
          </DText>
        </RoomEmphasis>
      )}
      <RoomButton label="Done" onPress={back} />
    </>
  );
}

const Said = ({ name, words }: { name: string; words: string }) => (
  <RoomCard style={styles.said}>
    <Kicker>{name}</Kicker>
    <DText style={roomType.title18}>
      <AsWritten>{words}</AsWritten>
    </DText>
  </RoomCard>
);

/**
 * The minimum height gives short content room to be centred in; without it the column would shrink
 * to its content and sit at the top.
 */
const styles = StyleSheet.create({
  column: { minHeight: 560, justifyContent: 'center', gap: roomSpace.g22 },
  centred: { textAlign: 'center' },
  said: { gap: 6 },
});
