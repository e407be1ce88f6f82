/*
 * Closes a solo game, finished or cancelled, and offers another one. After a finished game it goes
 * through the questions again with the answers given; after a cancelled one SoloTrivia passes no
 * questions, so just the head and the buttons remain. Starting again goes through StartFoot, the
 * same foot as on the choosing page.
 */
import { View } from 'react-native';
import { Answers, AnswerRow } from '@/games/kit/trivia/AnswerRow';
import { Confetti } from '@/games/kit/trivia/Confetti';
import { ProgressDots } from '@/games/kit/trivia/progress';
import { QuestionCard } from '@/games/kit/trivia/QuestionCard';
import { ResultsHead } from '@/games/kit/trivia/results';
import { SecondaryPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { rowState, type SoloResult, soloScore } from '@/games/party/decks/soloTrivia';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { TriviaQuestion } from './circleTrivia';
import { type SoloStart, StartFoot } from './SoloChoose';
import { marksOf } from './SoloPlay';
import { TEN } from './useSoloTrivia';

type Props = SoloStart & {
  head: string;
  line: string;
  /** What was asked, when all of it was answered. */
  questions?: readonly TriviaQuestion[];
  /**
   * Lined up with questions by index: results[2] belongs to the third question.
   */
  results?: readonly (SoloResult | null)[];
  onGames: () => void;
};

/**
 * The empty defaults stand for a game without a review: no dots and no question cards are drawn.
 */
export function SoloEnd({ title, where, head, line, questions = [], results = [], onGames, ...start }: Props) {
  // These sit at the end of the scrolled content, below the review. The foot therefore gets
  // onSubject as undefined after the spread; the other way round, "Change subject" would show
  // twice.
  const more = (
    <>
      {start.onSubject && <SecondaryPill label="Change subject" onPress={start.onSubject} />}
      <SecondaryPill label="Back to games" onPress={onGames} />
    </>
  );
  // The dots run with at set to TEN, past the last index, so a question without a result counts as
  // done and not as still to come. Confetti needs a full score of TEN.
  return (
    <>
      <PartyPage
        top={<TopRow onBack={onGames} where={where} />}
        foot={<StartFoot label="Play again" {...start} onSubject={undefined} />}
      >
        <View style={{ gap: 20 }}>
          <ResultsHead count={TEN} pack={title} head={head} line={line} />
          {questions.length > 0 && <ProgressDots count={TEN} at={TEN} marks={marksOf(results, TEN)} />}
          {questions.map(({ q, options }, at) => (
            <View key={at} style={{ gap: 10 }}>
              <QuestionCard kicker={`Question ${at + 1} · ${title}`} question={q} />
              <Answers question={q}>
                {options.map((label, index) => (
                  <AnswerRow
                    key={index}
                    index={index}
                    label={label}
                    state={rowState(index, results[at])}
                    animate={false}
                  />
                ))}
              </Answers>
            </View>
          ))}
          <View style={{ gap: 10 }}>{more}</View>
        </View>
      </PartyPage>
      {soloScore(results) === TEN && <Confetti />}
    </>
  );
}
