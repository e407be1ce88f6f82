/*
 * Draws one round of a trivia game: progress and scores, the question with its options, the
 * verdict on the user's pick, and who has answered. Question, pick and marks come from
 * play.trivia, while round, scores and clock are read from game; a press goes back through
 * trivia.answer. The pick is the switch: without it the options are idle and the head of the round
 * is kept in sight, with it they show the verdict and the end is.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { bankPackTitle } from '@/games/content/triviaFilter';
import { useInSight } from '@/games/kit/frame/inSight';
import { Chip } from '@/games/kit/gold/goldTexts';
import { SeatHexes } from '@/games/kit/gold/SeatHex';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { Answers, AnswerRow } from '@/games/kit/trivia/AnswerRow';
import { ScoreChips } from '@/games/kit/trivia/PlayTop';
import { ProgressDots, TimerBar } from '@/games/kit/trivia/progress';
import { QuestionCard } from '@/games/kit/trivia/QuestionCard';
import { RevealToast } from '@/games/kit/trivia/verdicts';
import { packOf } from '@/games/party/decks/triviaTitles';
import { hasAnswered, isSeated, seated, secondsLeft } from '../../model/circleGame';
import { MOVE_SECONDS, QUESTIONS } from '../../model/gameKinds';
import type { Play } from '../play';
import type { TriviaPick } from './useAnswers';

/** The current question, its answers, and who has answered. */
export function TriviaQuestionArea({ play }: { play: Play }) {
  const { game, me, busy, now, plainName, trivia } = play;
  const { question, pick, marks } = trivia;
  // One of the two keys is null at a time. In round 3 head gets 3 and end null until the pick
  // arrives, and then they swap.
  const head = useInSight(pick ? null : game.round);
  const end = useInSight(pick ? game.round : null); // on a small phone the answers fill the screen
  // This hook and those above must stay before the early return, since React needs the same hooks
  // in the same order at every render.
  useSpoken(game.status === 'active' && question ? question.q : null);
  if (game.status !== 'active' || !question) return null;
  const people = game.players.flatMap((userId, seat) =>
    userId ? [{ userId, name: plainName(userId), score: game.scores[seat] ?? 0 }] : [],
  );
  // A watcher, a player whose answer is counted and anyone with a call under way get rows without
  // a press handler.
  const canAnswer = isSeated(game, me) && !hasAnswered(game, me) && !busy;
  // A known verdict goes before the mere count of rounds. In round 2 with marks ['right'] the bars
  // begin 'right', 'done', null: round 1 has passed without a verdict for this user.
  const bars = Array.from({ length: QUESTIONS }, (_, at) => marks[at] ?? (at < game.round ? 'done' : null));
  // The user is the one picker ever shown on a row; what others chose does not appear.
  const mine = me === null ? [] : [{ userId: me, name: plainName(me) }];
  return (
    <TriviaScope mode="group">
      <View ref={head} style={styles.head}>
        <Chip label={`Question ${game.round + 1} of ${QUESTIONS}`} />
        <ScoreChips people={people} me={me} />
      </View>
      <ProgressDots count={QUESTIONS} at={game.round} marks={bars} />
      {game.timed && (
        <TimerBar
          deadline={game.deadline}
          seconds={MOVE_SECONDS.trivia}
          left={secondsLeft(game, now)}
          revealed={false}
        />
      )}
      <QuestionCard kicker={packOf(game.pack)?.title ?? bankPackTitle(game.pack) ?? 'Trivia'} question={question.q} />
      <Answers question={question.q}>
        {question.options.map((label, index) => (
          <AnswerRow
            key={`${game.round}:${label}`}
            index={index}
            label={label}
            state={stateOf(index, pick)}
            pickers={pick?.pick === index ? mine : []}
            me={me}
            onPress={canAnswer ? () => void trivia.answer(index) : undefined}
          />
        ))}
      </Answers>
      <View ref={end} style={styles.end}>
        {pick && <RevealToast verdict={pick.right ? 'right' : 'wrong'} />}
        <WhoAnswered play={play} />
      </View>
    </TriviaScope>
  );
}

/**
 * With option 2 picked and 0 correct, row 2 is 'wrong', row 0 'right' and the rest 'faded'. While
 * correct is still null after a wrong pick, every other row stays 'faded', so no row is marked
 * right too early.
 */
function stateOf(index: number, pick: TriviaPick | null) {
  if (!pick) return 'idle';
  if (index === pick.pick) return pick.right ? 'right' : 'wrong';
  return index === pick.correct ? 'right' : 'faded';
}

function WhoAnswered({ play: { game, me, nameOf, plainName } }: { play: Play }) {
  const { c } = useTheme();
  const players = seated(game);
  const answered = players.filter((userId) => hasAnswered(game, userId));
  // Measured against the players seated, not the number of seats the game offers, so a game for
  // eight with three in it is complete at three answers.
  const isNextDue = answered.length === players.length;
  const count = `${answered.length} of ${players.length} answered.`;

  function line() {
    // Watchers are sorted out first, or they would be told to pick. With Ada and Noor done out of
    // three, Ada reads 'Waiting for the others. 2 of 3 answered.' and the third player 'Ada, Noor
    // answered.'
    if (!isSeated(game, me)) return `Watching. ${count}`;
    if (hasAnswered(game, me)) {
      return isNextDue ? 'Next question coming up…' : `Waiting for the others. ${count}`;
    }
    if (answered.length > 0) return `${answered.map(nameOf).join(', ')} answered.`;
    return game.timed ? 'Pick fast.' : 'Pick one.';
  }
  return (
    <View style={styles.answered}>
      {answered.length > 0 && (
        <SeatHexes people={answered.map((userId) => ({ userId, name: plainName(userId) }))} me={me} size={20} />
      )}
      <Text
        variant="meta"
        color={c['text.muted']}
        accessibilityLiveRegion={isNextDue ? 'none' : 'polite'} // before that the user hears how their answer was
        style={styles.line}
      >
        {line()}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space[6] },
  end: { gap: 18 },
  answered: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space[4] },
  line: { flexShrink: 1 },
});
