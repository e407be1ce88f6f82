/*
 * Plays a couple's board game, from the route's parameters to the finished board. `LiveGame`
 * checks the id, and `BoardGame` brings together the couple, the live game and the voice; the
 * board waits until game, user, partner and room are all there. Moves and the forfeit go out
 * through `live.act`, and status, marks, score and sounds are derived from the game that
 * `useLiveGame` holds. `callsOf` tells that hook how to read and follow a game, how to word an
 * error, and when a failed call has counted after all.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import type { CoupleGame } from '@/backend/models/game';
import { CoupleAwaited } from '@/couples/room/CoupleAwaited';
import { useCouple } from '@/couples/room/CoupleContext';
import { SpeakingDot } from '@/games/kit/board/dots';
import { GameBoard } from '@/games/kit/board/GameBoard';
import { useSeatColours } from '@/games/kit/board/seatColours';
import { GameFrame, GMPrimary, GMSecondary } from '@/games/kit/frame/GameFrame';
import { GMBox } from '@/games/kit/gm/GMBox';
import { GMResultFoot } from '@/games/kit/gm/GMResultFoot';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { coupleCues } from '@/games/kit/sounds/gameCues';
import { Confetti } from '@/games/kit/trivia/Confetti';
import { isRealRoom } from '@/rooms/realRoom';
import { NotHere } from '@/ui/routeStates';
import { forfeitGame, onGame, onRematch, playMove, readGame, rematchGame } from '../data/coupleGames';
import { GAME_NAME } from '../model/gameKinds';
import { seatState } from '../model/gameLines';
import { refusalLine, refusalOf } from '../model/refusals';
import { useCuePlayer } from '../sound/useGameSound';
import { ScoreHeader } from '../voice/ScoreHeader';
import { useGameVoice } from '../voice/useGameVoice';
import { useRoomWins } from '../voice/useRoomWins';
import { VoicePill, voicePress } from '../voice/VoicePill';
import { VoiceStrip } from '../voice/VoiceStrip';
import { hasMoved } from './counted';
import { GameUnread } from './GameUnread';
import { coupleResult, coupleStatus, winnersOf } from './coupleLines';
import { coupleGameRoad, toPlace } from './roads';
import { useGridFit } from './table/GridBoard';
import { useLiveGame } from './useLiveGame';

/** A board game of the two in a couple's room. */
export function LiveGame() {
  const { id, voice } = useLocalSearchParams<{ id: string; voice?: string }>();
  if (!isRealRoom(id)) return <NotHere title="Game" />;
  // The key mounts a fresh `BoardGame` for another id, so the open strip and the last game heard
  // don't pass from one game to the next.
  return <BoardGame key={id} id={id} carried={voice === '1'} />;
}

const callsOf = (me: string | null) => ({
  read: readGame,
  follow: onGame,
  followNext: onRematch,
  where: { game: 'couples.game', step: 'couples.game' },
  // The step matters: 'game_over' after a move points the user to the board, while the same
  // refusal after another step keeps its usual line.
  sentence: (error: unknown, fallback: string, step: string) =>
    step === 'move' && refusalOf(error) === 'game_over'
      ? 'This game has already ended. The board shows how it finished.'
      : (refusalLine(error) ?? humanError(error, fallback)),
  counted: (step: string, before: CoupleGame, now: CoupleGame) =>
    step === 'forfeit' ? now.status !== 'active' : hasMoved(me, before, now),
});

function BoardGame({ id, carried }: { id: string; carried: boolean }) {
  const { me, myName, partner, room, phase: couple } = useCouple();
  const voice = useGameVoice('couple', id, me, carried);
  const [isStripOpen, setStripOpen] = useState(carried);
  const toGame = (nextId: string) => coupleGameRoad(nextId, voice.status === 'live');
  const live = useLiveGame(id, callsOf(me), toGame);
  const { game, busy, error, nextId, phase } = live;
  const isActive = game?.status === 'active';
  // The nulls hold until both game and room are there. The last argument goes from 0 to 1 when the
  // game ends, which tells the hook of the end.
  const wins = useRoomWins(game && room ? room.id : null, game?.kind ?? null, game && !isActive ? 1 : 0);
  const colours = useSeatColours(game?.players ?? []);
  const hasStrip = isStripOpen && voice.status !== 'off';
  // Hooks run before the game has been read, so 'tictactoe' serves until the kind is known.
  const fit = useGridFit(game?.kind ?? 'tictactoe', 230, hasStrip);
  useCoupleSounds(game, me);

  if (couple === 'error') {
    return (
      <GameFrame title="Game">
        <CoupleAwaited />
      </GameFrame>
    );
  }
  if (!game || !me || !partner || !room) {
    // With the game read, what is missing lies with the couple or the user: without a partner it
    // shows as gone, otherwise as loading. Until it is read, the game's own phase counts.
    const isAlone = couple === 'waiting' || couple === 'none'; // also when the partner has just left
    const shown = isAlone ? 'gone' : 'reading';
    return <GameUnread phase={phase === 'read' ? shown : phase} error={error} onRetry={() => void live.read()} />;
  }

  const { kind, board, players, turn } = game;
  // The seat gives the mark: the first player is 1, which is X in tic-tac-toe, and the second is
  // 2, which is O.
  const mark = players[0] === me ? 1 : 2;
  // The board takes this together with `!busy`, so it isn't the user's turn there while a call is
  // under way.
  const isMine = isActive && turn === me;
  // `winner` is a seat counted from 1: with players [a, b], a winner of 2 gives ['b']. `sideOf`
  // adds this list to the game for `seatState`.
  const winners = winnersOf(game);
  const hasWon = game.status === 'won' && winners.includes(me);
  // Falsy until the wins are read; after that, a user without an entry has zero of both.
  const mine = wins && (wins.get(me) ?? { wins: 0, played: 0 });
  // A running game isn't among those played, so it is added: 4 played and one active make game 5.
  // Once it has ended and the count reads 5, it is still game 5. Zero hides the number.
  const number = mine ? mine.played + (isActive ? 1 : 0) : 0;
  const nameOf = (userId: string) => (userId === me ? myName : userId === partner.userId ? partner.name : null);
  const status = coupleStatus(game, me, partner.name);
  // During play only the side in turn is active; after the end both are.
  const sideOf = (userId: string, name: string, letterOf: string) => ({
    userId,
    name,
    letterOf,
    state: seatState({ ...game, winners }, userId, me),
    active: !isActive || turn === userId,
  });
  // Only the user's own turn in connect4 needs the extra hint. Tic-tac-toe doesn't use it, since
  // its line names the mark instead.
  const hint = isMine && kind === 'connect4' ? 'Tap a column to drop your piece.' : status;
  // If the next game is already known, this goes there and doesn't ask for another.
  const again = () => void (nextId ? toGame(nextId) : live.rematch(rematchGame));
  const end = () => live.act('forfeit', () => forfeitGame(id), "The game is still on. We couldn't end it. Try again.");
  const move = (to: number) =>
    live.act('move', () => playMove(id, to), "That move didn't count. The board shows the game as it is now.");
  return (
    <>
      <GameFrame
        bare
        title={GAME_NAME[kind]}
        subtitle={`${myName} & ${partner.name}${number > 0 ? ` · game ${number}` : ''}`}
        right={
          <VoicePill
            voice={voice}
            open={hasStrip}
            onPress={voicePress(voice, setStripOpen)}
            nameOf={(userId) => (userId === partner.userId ? partner.name : null)}
          />
        }
        busy={busy}
        onEnd={isActive ? () => void end() : undefined}
        endNote="Nobody wins a game that is ended. The board stays as it is."
        foot={
          !isActive && (
            <GMResultFoot line={coupleResult(game, me, partner.name)} win={hasWon}>
              <GMPrimary
                label={nextId ? 'Go to the new game' : 'Play again'}
                disabled={busy}
                onPress={again}
                style={half}
              />
              <GMSecondary label="Back to games" onPress={() => toPlace('games')} style={half} />
            </GMResultFoot>
          )
        }
      >
        <VoiceStrip
          voice={voice}
          me={me}
          nameOf={(userId) => nameOf(userId) ?? 'Someone'}
          open={isStripOpen}
          onClose={() => setStripOpen(false)}
        />
        <ScoreHeader
          bare
          me={me}
          left={sideOf(me, 'You', myName)}
          right={sideOf(partner.userId, partner.name, partner.name)}
          figure={wins && [mine?.wins ?? 0, wins.get(partner.userId)?.wins ?? 0]}
          figureLabel="wins"
        />
        <GMBox pt={40} pb={18} center>
          <GameBoard
            kind={kind}
            board={board}
            fit={fit}
            myMark={mark}
            myTurn={isMine && !busy}
            onMove={(to) => void move(to)}
            nameOf={() => partner.name}
          />
        </GMBox>
        {isActive && (
          <GMBox row center gap={8} px={22}>
            <SpeakingDot
              colour={colours[players.indexOf(turn)] ?? null}
              speaking={turn !== null && voice.talking.includes(turn)}
            />
            <View style={{ flexShrink: 1 }}>
              <GMLine>{kind === 'tictactoe' ? `${status} You are ${mark === 1 ? 'X' : 'O'}.` : hint}</GMLine>
            </View>
          </GMBox>
        )}
        {error && (
          <GMBox px={22} pt={12}>
            <GMLine tone="error">{error}</GMLine>
          </GMBox>
        )}
      </GameFrame>
      {hasWon && <Confetti />}
    </>
  );
}

/**
 * A basis of zero with equal growth makes both buttons equally wide, whatever the length of their
 * labels.
 */
const half = { flexGrow: 1, flexBasis: 0 };

/**
 * Hands each new game to `coupleCues` together with the one before it, so the cues can follow from
 * the difference. For the first game `before` is null.
 */
function useCoupleSounds(game: CoupleGame | null, me: string | null) {
  const play = useCuePlayer();
  const last = useRef<CoupleGame | null>(null);
  useEffect(() => {
    if (!game) return;
    const before = last.current;
    // Stored before playing, so the next change is compared with this game. A null game returns
    // earlier and leaves the last one in place.
    last.current = game;
    play(coupleCues(before, game, me));
  }, [game]);
}
