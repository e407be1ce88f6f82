/*
 * Runs the live screen of one circle game: it follows the game by id, adds this device's dice and
 * trivia views, and picks which screen to draw. `useLiveGame` yields the latest game, `useRolls`
 * and `useAnswers` derive from it, and the result goes to the children as one `play` object.
 * Actions travel back through `live.act`. The clocks in `useGameClock` ask the server to act when
 * a deadline has passed and then read the game again. The hooks of `Game` stand before its early
 * returns, because React needs the same hooks in the same order on each render.
 */
import { Redirect } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { syncServerClock } from '@/backend/client/syncServerClock';
import { useServerTime } from '@/backend/client/useServerTime';
import { useAwake } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { CircleGame } from '@/backend/models/game';
import { roomPageLock } from '@/couples/lock/session';
import { useSeatColours } from '@/games/kit/board/seatColours';
import { StillTalking } from '@/games/kit/trivia/StillTalking';
import { roomMembers } from '@/rooms/members';
import type { RoomMember } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import {
  checkCircleClock,
  joinCircleGame,
  onCircleGame,
  onCircleRematch,
  readCircleGame,
  rematchCircleGame,
} from '../data/circleGames';
import { gameSeen, lobbyDue } from '../data/lobbies';
import { clockDue, hasBegun, seated } from '../model/circleGame';
import { refusalLine } from '../model/refusals';
import { useGameMusic } from '../sound/useGameSound';
import { useGameVoice } from '../voice/useGameVoice';
import { VoicePill, voicePress } from '../voice/VoicePill';
import { VoiceStrip } from '../voice/VoiceStrip';
import { askWhileDue } from './askWhileDue';
import { ControlledGame, hasController } from './ControlledGame';
import { hasCounted } from './counted';
import { useRolls } from './dice/useRolls';
import { GameTable } from './GameTable';
import { GameUnread } from './GameUnread';
import { gameRoads } from './roads';
import { StageShield } from './StageShield';
import { useAnswers } from './trivia/useAnswers';
import { useGameSounds } from './useGameSounds';
import { useLiveGame } from './useLiveGame';
import { useSpokenStart } from './useSpokenStart';

type Props = {
  id: string;
  /** The screen before was in voice, and this one goes on with it. */
  carried: boolean;
  /**
   * Set on the couple's route: it skips both the wait for the room and the redirect, and it picks
   * the roads.
   */
  headToHead: boolean;
};

/**
 * Depends on `me`, because `counted` must know whose seat or move to look for when a call came
 * back with an error.
 */
const callsOf = (me: string | null) => ({
  read: readCircleGame,
  follow: onCircleGame,
  followNext: onCircleRematch,
  where: { game: 'groupGames.game', step: 'groupGames' },
  // A refusal with a line of its own is worded by it; only when there is none does `humanError`
  // get the error and the fallback.
  sentence: (error: unknown, fallback: string) => refusalLine(error) ?? humanError(error, fallback),
  counted: (...seen: [step: string, before: CircleGame, now: CircleGame, error: unknown]) => hasCounted(me, ...seen),
});

/** Whoever asks for another game has a seat in it, also when somebody else was quicker to open it. */
async function playAgain(gameId: string): Promise<string> {
  const next = await rematchCircleGame(gameId);
  // Not awaited, so going to the next game doesn't wait for the seat.
  joinCircleGame(next).catch(() => {}); // it may be full, or have begun: the game says so
  return next;
}

export function Game({ id, carried, headToHead }: Props) {
  const me = useAuth().session?.user.id ?? null;
  const { page } = useDev2();
  const roads = gameRoads(headToHead);
  const voice = useGameVoice('circle', id, me, carried);
  const [isStripOpen, setStripOpen] = useState(carried);
  const toGame = (nextId: string) => roads.toGame(nextId, voice.status === 'live');
  const live = useLiveGame(id, callsOf(me), toGame);
  const { game: latest, busy, error, nextId } = live;
  const { roomOf, loaded, failed, refresh } = useRooms();
  const room = roomOf(latest?.circleId ?? '');
  // Before the rooms have loaded, or when they failed to, a missing room proves nothing; hence
  // both checks.
  const isOut = latest !== null && loaded && !failed && !room; // or their rooms were read before they came in
  // Keyed on `isOut` alone: the game is read once when the room turns out to be missing, and not
  // again after each change of the game.
  useEffect(() => {
    if (isOut) void live.read();
  }, [isOut]);
  const names = useNames(latest);
  const now = useGameClock(latest, live.read);
  const dice = useRolls(latest, me);
  // The last argument is a getter, because `latest` in a closure belongs to its render while
  // `live.state.get()` gives the game at the time of the call.
  const trivia = useAnswers(latest, me, live.act, () => live.state.get().game);
  // From here on the trivia hook's view of the game is what gets drawn and heard; the names, clock
  // and dice above follow `latest`.
  const game = trivia.shown;
  useGameSounds(game, me, now);
  const plainName = (userId: string | null) => names.get(userId ?? '') ?? 'Someone';
  useSpokenStart(game, me, plainName);
  useGameMusic();
  const seatColours = useSeatColours(game?.players ?? []);

  if (!game) return <GameUnread {...live} onRetry={() => void live.read()} />;
  // On the circle's route the room must be known first. If reading the rooms failed, the retry
  // reads the rooms and not the game.
  if (!headToHead && roomPageLock(room?.kind, loaded && !failed) === 'wait') {
    const phase = failed ? 'failed' : 'reading';
    return <GameUnread phase={phase} error="We couldn't load this game. Try again." onRetry={() => void refresh()} />;
  }
  // A couple's game opened by the circle's route moves to the couple's own, with its id and, if
  // voice was carried, `voice=1`.
  if (room && isCouple(room) && !headToHead) {
    const params = { id, ...(carried && { voice: '1' }) };
    return (
      <View style={{ flex: 1, backgroundColor: page }}>
        <Redirect href={{ pathname: '/couples/play/[id]', params }} />
      </View>
    );
  }

  const nameIfAny = (userId: string) => names.get(userId) ?? null;
  const hasStrip = isStripOpen && voice.status !== 'off';
  const onVoice = voicePress(voice, setStripOpen);
  const pill = <VoicePill voice={voice} open={hasStrip} onPress={onVoice} nameOf={nameIfAny} />;
  // A function, since the strip is needed in two forms: one that follows `isStripOpen`, and one
  // held open for a controlled game that is no longer active while voice is live.
  const stripOf = (open: boolean) => (
    <VoiceStrip voice={voice} me={me} nameOf={nameIfAny} open={open} onClose={() => setStripOpen(false)} bare />
  );
  const strip = stripOf(isStripOpen);
  const play = {
    game,
    me,
    room,
    headToHead,
    // The null check keeps an empty seat from being called 'You' when `me` is null too.
    nameOf: (userId: string | null) => (userId !== null && userId === me ? 'You' : plainName(userId)),
    plainName,
    now,
    busy,
    error,
    act: (...action: Parameters<typeof live.act>) => void live.act(...action),
    nextId,
    rematch: () => void live.rematch(playAgain),
    toGame,
    toGames: () => roads.toGames(game.circleId),
    seatColours,
    voice,
    hasStrip,
    dice,
    trivia,
  };
  // Kinds with a controller take over once the game has begun; lobbies and the other kinds go to
  // `GameTable`. The shield is drawn after either.
  return (
    <>
      {hasBegun(game) && hasController(game.kind) ? (
        <StillTalking value={game.status !== 'active' && voice.status === 'live' ? stripOf(true) : null}>
          <ControlledGame play={play} pill={pill} strip={strip} onVoice={onVoice} refresh={live.read} />
        </StillTalking>
      ) : (
        <GameTable play={play} pill={pill} strip={strip} />
      )}
      <StageShield {...game} />
    </>
  );
}

/** The names of a room's members by user id, read again when somebody without one takes a seat. */
function useNames(game: CircleGame | null): ReadonlyMap<string, string> {
  const [names, setNames] = useState<ReadonlyMap<string, string>>(new Map());
  const roomId = game?.circleId ?? null;
  // Empty until the first names are in, so the first read isn't doubled. With names for a and b
  // and a newly seated c it is ['c']. The effect takes it joined to a string, because a new array
  // on each render would run it each time.
  const nameless = game && names.size > 0 ? seated(game).filter((userId) => !names.has(userId)) : [];
  const isAwake = useAwake();
  useEffect(() => {
    if (!roomId || !isAwake) return;
    // Keeps a late reply from putting one room's names over those of the next.
    let isOver = false;
    const take = (members: readonly RoomMember[]) => {
      if (!isOver) setNames(new Map(members.map(({ userId, name }) => [userId, name])));
    };
    const release = eachTimeOnline(() => roomMembers(roomId).then(take, reported('groupGames.game.names')));
    return () => {
      isOver = true;
      release();
    };
  }, [roomId, nameless.join(), isAwake]);
  return names;
}

/** The server's time, while a clock of this game shows it. When one has run out, the server is asked to act. */
function useGameClock(game: CircleGame | null, read: () => Promise<void>): number {
  const isOpen = game?.status === 'open';
  const now = useServerTime(isOpen ? game.startsAt !== null : game?.status === 'active' && game.timed);
  useEffect(() => void syncServerClock(), []);

  // Null unless the lobby is open, so a lobby is reported as seen once and not on each tick or
  // change.
  const openId = isOpen ? game.id : null;
  useEffect(() => {
    if (openId) gameSeen(openId).catch(reported('lobby.seen'));
  }, [openId]);

  const gameId = game?.id ?? '';
  // Holds the start time itself, not just true, because it is the effect's key. With a start at
  // 1000 it is null at 999 and 1000 from then on, so further ticks don't restart the asking, while
  // a changed start does.
  const lobbyOver = isOpen && game.startsAt !== null && now >= game.startsAt ? game.startsAt : null;
  const moveOver = game && clockDue(game, now) ? game.deadline : null;
  useEffect(() => {
    if (lobbyOver === null) return;
    // The release goes back to React as the cleanup, so the asking ends once a read game no longer
    // shows this start as due, or the screen closes.
    return askWhileDue(() => lobbyDue(gameId).catch(reported('lobby.due')).then(read));
  }, [gameId, lobbyOver]);
  useEffect(() => {
    if (moveOver === null) return;
    return askWhileDue(() => checkCircleClock(gameId).catch(reported('groupGames.game.clock')).then(read));
  }, [gameId, moveOver]);
  return now;
}
