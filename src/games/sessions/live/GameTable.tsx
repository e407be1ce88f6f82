/*
 * Lays out a game in the common frame: title, voice pill, a stack of panels and a foot. Kind and
 * status decide here which panels stand, and some, such as `DiceTable` and `TablePanel`, draw
 * nothing by their own choice. The panels share one `play`, and leaving goes back through its
 * `act`. Trivia bends the layout most: during a question an error moves into the foot and takes
 * the place of `GameFoot`.
 */
import { type ReactNode, Suspense } from 'react';
import { useWindowDimensions } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { Confetti } from '@/games/kit/trivia/Confetti';
import { bankPackTitle } from '@/games/content/triviaFilter';
import { packOf } from '@/games/party/decks/triviaTitles';
import { leaveCircleGame } from '../data/circleGames';
import { canLeave, isLive, leavingLoses, seated } from '../model/circleGame';
import { canBeTimed, GAME_NAME, isTwoPlayer, minPlayers, MOVE_SECONDS, QUESTIONS } from '../model/gameKinds';
import { leaveLabel } from '../model/gameLines';
import { leaveFallback } from './ControlledGame';
import { DiceTable } from './dice/DiceTable';
import { TABLE_PANELS } from './kinds';
import type { Play } from './play';
import { GameFoot, hasFoot } from './table/GameFoot';
import { GridBoard } from './table/GridBoard';
import { Lobby } from './table/Lobby';
import { Roster } from './table/Roster';
import { Standing } from './table/Standing';
import { hasVersus, TurnLine, Versus } from './table/Versus';
import { TriviaQuestionArea } from './trivia/TriviaQuestionArea';
import { isTriviaWon, TriviaResult } from './trivia/TriviaResult';

type Props = { play: Play; pill: ReactNode; strip: ReactNode };

/** A game in the live screen's own frame: every lobby, and the kinds that don't draw their whole screen themselves. */
export function GameTable({ play, pill, strip }: Props) {
  const { game, me, error, busy } = play;
  const { c } = useTheme();
  const isTrivia = game.kind === 'trivia';
  // The party deck's title wins over the bank's. A null drops out of the frame's title, while
  // `TriviaResult` gets 'Trivia' instead.
  const pack = isTrivia ? (packOf(game.pack)?.title ?? bankPackTitle(game.pack)) : null;
  const word = leaveLabel(game, me);
  // Compares the wording itself, so this text and the one from `leaveLabel` have to change
  // together; otherwise the dialog uses the general form with `word`.
  const isEnd = word === 'End this game';
  const isOver = !isLive(game);
  const isAsking = isTrivia && game.status === 'active'; // four answers fill a small phone, and hide what is under them
  const failure = error && (
    <Text color={c.rust} accessibilityLiveRegion="assertive" style={{ textAlign: 'center' }}>
      {error}
    </Text>
  );
  const leave = () => play.act('leave', () => leaveCircleGame(game.id), leaveFallback);
  return (
    <>
      <GameFrame
        title={joined([GAME_NAME[game.kind], pack])}
        subtitle={subtitleOf(play) || undefined}
        right={pill}
        busy={busy}
        onEnd={canLeave(game, me) ? leave : undefined}
        endTitle={isEnd ? 'End this game?' : `${word}?`}
        endLabel={isEnd ? 'End game' : word}
        endNote={isTrivia && game.status === 'active' ? triviaNote(play) : undefined}
        foot={isAsking ? failure : hasFoot(play) && <GameFoot play={play} />}
      >
        {strip}
        {hasVersus(game) && <Versus play={play} />}
        <Standing play={play} />
        {game.kind === 'dice' && <DiceTable play={play} />}
        {!isTwoPlayer(game.kind) && !(isTrivia && game.status !== 'open') && <Roster play={play} />}
        {isTrivia && <TriviaQuestionArea play={play} />}
        {isTrivia && isOver && game.status !== 'abandoned' && <TriviaResult play={play} pack={pack ?? 'Trivia'} />}
        <TablePanel play={play} />
        <GridBoard play={play} />
        {hasVersus(game) && <TurnLine play={play} />}
        {!isAsking && failure}
        <Lobby play={play} />
      </GameFrame>
      {isTriviaWon(play) && <Confetti />}
    </>
  );
}

/**
 * Drops null, undefined and empty parts, so no separator is left hanging: ['Trivia', null] gives
 * 'Trivia'.
 */
const joined = (parts: readonly (string | null | undefined)[]): string => parts.filter(Boolean).join(' · ');

/**
 * The order of the cases matters: a running trivia question first, then two filled seats of a
 * two-player kind, then the room with its pace. The caller turns an empty result into undefined.
 */
function subtitleOf({ game, room, nameOf }: Play): string {
  const { kind, status, timed, round } = game;
  // `round` counts from 0, so round 0 reads 'Question 1'.
  if (kind === 'trivia' && status === 'active') return joined([`Question ${round + 1} of ${QUESTIONS}`, room?.name]);
  const [first, second] = seated(game);
  if (isTwoPlayer(kind) && first && second) return joined([`${nameOf(first)} vs ${nameOf(second)}`, room?.name]);
  // `timed && …` can leave `false`, which `joined` doesn't accept; the map turns it into null.
  return joined(
    [room?.name, timed && canBeTimed(kind) && `Timed · ${MOVE_SECONDS[kind]}s a move`].map((part) => part || null),
  );
}

function triviaNote({ game }: Play): string {
  if (leavingLoses(game)) return "Your score so far won't count, and leaving a timed game is a loss.";
  // More seated than the kind's minimum means the game outlasts one leaver. With a minimum of 2,
  // three seated leave two who can go on, while two seated leave one who can't.
  const rest =
    seated(game).length > minPlayers(game.kind) ? 'The others can keep playing.' : 'The game ends for you both.';
  return `Your score so far won't count. ${rest}`;
}

function TablePanel({ play }: { play: Play }) {
  const { width } = useWindowDimensions();
  // A kind without an entry draws nothing here. The others get the window's width less a gutter on
  // both sides, and leave their place empty while they load.
  const Panel = TABLE_PANELS[play.game.kind];
  if (!Panel) return null;
  return (
    <Suspense fallback={null}>
      <Panel {...play} width={width - 2 * space.gutter} />
    </Suspense>
  );
}
