/*
 * Turns the final scores of a trivia game into ranked cards under a headline, and tells whether
 * the user is among the winners. Both take their list from scoresOf and pass it to resultWords, so
 * they agree on who is on top.
 */
import { View } from 'react-native';
import { QuietFirst } from '@/design/motion/classic/entrances';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { ResultCard, ResultsHead } from '@/games/kit/trivia/results';
import { QUESTIONS } from '../../model/gameKinds';
import type { Play } from '../play';
import { resultNote, resultWords } from './resultWords';

/**
 * Scores are stored by seat, so each is read before empty places drop out; a seat without one
 * counts as 0.
 */
const scoresOf = ({ game }: Play) =>
  game.players.flatMap((userId, seat) => (userId ? [{ userId, score: game.scores[seat] ?? 0 }] : []));

/** How everybody did, the best first. */
export function TriviaResult({ play, pack }: { play: Play; pack: string }) {
  const { me, nameOf, plainName } = play;
  const people = scoresOf(play);
  const { head, line, tie } = resultWords(people, me, nameOf);
  // Sorting a copy leaves people in seat order, and equal scores keep that order. A rank is the
  // place of the first equal score, so 7, 7, 5 become 1, 1 and 3.
  const ranked = [...people].sort((a, b) => b.score - a.score);
  const best = ranked[0]?.score ?? 0;
  return (
    <TriviaScope mode="group">
      <ResultsHead count={QUESTIONS} pack={pack} head={head} line={line} />
      <QuietFirst>
        <View style={{ gap: 10 }}>
          {ranked.map(({ userId, score }, index) => (
            <ResultCard
              key={userId}
              index={index}
              rank={1 + ranked.findIndex((other) => other.score === score)}
              userId={userId}
              name={nameOf(userId)}
              letterOf={plainName(userId)}
              note={resultNote(score, best, tie)}
              score={score}
              of={QUESTIONS}
              marks={[]}
              lead={score === best}
              me={me}
            />
          ))}
        </View>
      </QuietFirst>
    </TriviaScope>
  );
}

/** The user has won, alone or with others. */
export function isTriviaWon(play: Play): boolean {
  const { game, me, nameOf } = play;
  if (game.kind !== 'trivia' || (game.status !== 'won' && game.status !== 'draw')) return false;
  const people = scoresOf(play);
  // won is true for a sole winner alone, and tie is true whoever shares the top, so a tie still
  // needs a look at the user's own score.
  const { won, tie } = resultWords(people, me, nameOf);
  const best = Math.max(...people.map(({ score }) => score));
  return won || (tie && people.some(({ userId, score }) => userId === me && score === best));
}
