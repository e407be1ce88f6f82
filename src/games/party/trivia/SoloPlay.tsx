/*
 * Runs the screen of a solo game while questions are being asked. The state and the actions come
 * from useSoloTrivia through the solo prop; this code turns them into rows, a foot and two sheets.
 * A tap on a row calls choose, the result then colours the rows and swaps the foot for the
 * verdict, and next moves on. The partner can come in from either side, through the button in the
 * foot or the sheet that asks.
 */
import { StyleSheet, View } from 'react-native';
import { Answers, AnswerRow } from '@/games/kit/trivia/AnswerRow';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { PlayTop } from '@/games/kit/trivia/PlayTop';
import { ProgressDots, type ProgressMark } from '@/games/kit/trivia/progress';
import { QuestionCard } from '@/games/kit/trivia/QuestionCard';
import { AskSheet, LeaveSheet } from '@/games/kit/trivia/sheets';
import { AccentPill, SecondaryPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { NextCountdown, RevealToast } from '@/games/kit/trivia/verdicts';
import { isRight, rowState, type SoloResult } from '@/games/party/decks/soloTrivia';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { TEN, type useSoloTrivia } from './useSoloTrivia';

/** How each question went; those before `at` have passed. */
export const marksOf = (results: readonly (SoloResult | null)[], at: number): ProgressMark[] =>
  results.map((result, index) => {
    // A result counts before the position does, so the current question gets its colour as soon as
    // it is answered.
    if (result) return isRight(result) ? 'right' : 'wrong';
    // With at = 3, a missing result at index 1 gives 'done', one at index 3 or later gives null.
    return index < at ? 'done' : null;
  });

type Props = { solo: ReturnType<typeof useSoloTrivia>; title: string; me: GamePerson; partner: string };

export function SoloPlay({ solo, title, me, partner }: Props) {
  const { questions, results, at, result, busy, error } = solo;
  const question = questions[at];
  // Hooks must run in the same order on each render, so this stays above the early return and
  // takes null when there is no question.
  useSpoken(question?.q ?? null);
  if (!question) return null;
  // Counting starts at 0, so the last question is at TEN - 1; it changes the countdown and the
  // button label.
  const isLast = at === TEN - 1;
  // Keyed by solo.company, so a new value there needs a line here.
  const notes = { waiting: `${partner} can join you.`, alone: 'Playing alone.', none: 'Pick one.' };
  // Before an answer the foot tells about the partner and offers to switch to a shared game; after
  // it, that offer gives way to the verdict and the way on.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {result ? (
        <>
          <View style={styles.verdict}>
            <RevealToast verdict={isRight(result) ? 'right' : 'wrong'} />
            <NextCountdown second={solo.second} last={isLast} />
          </View>
          <AccentPill label={isLast ? 'See your score' : 'Next question'} onPress={solo.next} />
        </>
      ) : (
        <>
          <View style={{ alignItems: 'center' }}>
            <TriviaLine>{notes[solo.company]}</TriviaLine>
          </View>
          <SecondaryPill label={`Play together with ${partner} instead`} onPress={solo.startTogether} disabled={busy} />
        </>
      )}
    </>
  );
  // Row keys include the question's index, so rows are built anew for the next question and carry
  // nothing over. A row loses its handler once there is a result or while busy, which keeps an
  // answer from being changed. Closing just opens the leave sheet; the game is cancelled on its
  // confirmation. The partner's request waits while that sheet is open, so the two never cover
  // each other.
  return (
    <>
      <PartyPage
        top={
          <View style={{ gap: 12 }}>
            <PlayTop onClose={() => solo.setCancelling(true)} at={at + 1} of={TEN} scores={[]} me={me.userId} />
            <ProgressDots count={TEN} at={at} marks={marksOf(results, at)} />
          </View>
        }
        foot={foot}
      >
        <View style={{ gap: 12 }}>
          <QuestionCard kicker={title} question={question.q} />
          <Answers question={question.q}>
            {question.options.map((label, index) => (
              <AnswerRow
                key={`${at}:${index}`}
                index={index}
                label={label}
                state={rowState(index, result)}
                pickers={result?.pick === index ? [me] : []}
                me={me.userId}
                onPress={result || busy ? undefined : () => solo.choose(index)}
              />
            ))}
          </Answers>
        </View>
      </PartyPage>
      <LeaveSheet
        open={solo.isCancelling}
        onCancel={() => solo.setCancelling(false)}
        onLeave={solo.cancel}
        title="Cancel this game?"
        body="You can start it again whenever you like."
        leaveLabel="Cancel game"
      />
      <AskSheet
        open={solo.isAsked && !solo.isCancelling}
        title={`${partner} wants to join`}
        body={`Play ${title} together? You both start again from the first question.`}
        yes={busy ? 'Starting…' : 'Play together'}
        no="Keep playing alone"
        busy={busy}
        onYes={solo.yesTogether}
        onNo={solo.keepAlone}
      />
    </>
  );
}

/**
 * Wrapping lets the countdown drop below the toast where the row is too narrow.
 */
const styles = StyleSheet.create({
  // Side by side, so that a small phone still shows all four answers.
  verdict: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 10 },
});
