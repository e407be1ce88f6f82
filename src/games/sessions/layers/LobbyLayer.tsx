/*
 * Puts the lobby of a game with a set start over the screen, as a pill that opens a sheet or first
 * as an invitation. The live lobby comes from one hook, `lobbyView` turns it into words and
 * permissions, and the pieces below only draw them and call back. Joining and muting share one set
 * of attempts, so `busy` and `error` hold for both.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { useRooms } from '@/rooms/RoomsContext';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { joinCircleGame } from '../data/circleGames';
import { gameSeen, muteGame } from '../data/lobbies';
import { useLiveLobby } from '../data/useLiveLobby';
import { useAttempts } from '../hub/attempts';
import type { LiveLobby } from '../model/lobby';
import { LobbyPill } from './LobbyPill';
import { LobbySheet } from './LobbySheet';
import { lobbyView } from './lobbyView';
import { NearbyInvite } from './NearbyInvite';

/** How long an invitation to somebody near lies over the screen. */
const INVITE_MS = 8_000;

/** Tells of the game that is about to start, wherever the user is. */
export function LobbyLayer({ me }: { me: string | null }) {
  const live = useLiveLobby(me);
  // Kept here and not in `Lobby`, whose state is lost when its key changes to another game.
  const [putAway, setPutAway] = useState<readonly string[]>([]);
  const { lobby } = live;
  // A lobby without a start time has no countdown to show.
  if (!lobby || lobby.game.startsAt === null) return null;
  const { id } = lobby.game;
  return (
    <TriviaScope mode="group">
      <Lobby
        key={id}
        {...live}
        lobby={lobby}
        me={me}
        isPutAway={putAway.includes(id)}
        onPutAway={() => setPutAway((ids) => [...ids, id])}
      />
    </TriviaScope>
  );
}

/**
 * `lobby` is narrowed here to one that exists, as the layer has already checked.
 */
type Props = ReturnType<typeof useLiveLobby> & {
  lobby: LiveLobby;
  me: string | null;
  isPutAway: boolean;
  onPutAway: () => void;
};

function Lobby({ lobby, now, dismiss, refresh, me, isPutAway, onPutAway }: Props) {
  const { game } = lobby;
  const bottom = useTabBarClearance() + 4;
  const room = useRooms().roomOf(game.circleId)?.name;
  const [isOpen, setOpen] = useState(false);
  const { busy, error, run } = useAttempts();
  const view = lobbyView(lobby, me, now, room);
  // Once put away, the same game goes on as a pill.
  const isInvited = game.kind === 'hotcold' && view.mayJoin && !isPutAway;

  // `onPutAway` is a new function on each render. Were it listed below, a render would start the 8
  // seconds anew.
  useEffect(() => {
    if (!isInvited) return;
    const soon = setTimeout(onPutAway, INVITE_MS);
    return () => clearTimeout(soon);
  }, [isInvited]);

  function play() {
    setOpen(false);
    router.navigate({ pathname: '/games/play/[id]', params: { id: game.id } });
  }
  async function go() {
    // Who can't join, for instance because they are seated already, goes straight to the game.
    if (!view.mayJoin) return play();
    const act = () => joinCircleGame(game.id);
    const hasJoined = await run({ where: 'lobby.join', act, fallback: "You didn't get a seat. Try again." });
    if (hasJoined) play();
    else setOpen(true); // where the sentence stands
  }
  // The lobby goes away only after the muting has succeeded; otherwise it stays, with the error in
  // the sheet.
  async function mute() {
    const act = () => muteGame(game.id, true);
    if (await run({ where: 'lobby.mute', act, fallback: "That didn't go through. Try again." })) dismiss(game.id);
  }
  // The sheet opens at once. Marking the game as seen runs beside it, and the lobby is refreshed
  // when that is done.
  function open() {
    setOpen(true);
    gameSeen(game.id).then(refresh, reported('lobby.seen'));
  }

  if (isInvited) {
    return (
      <NearbyInvite
        person={view.host}
        me={me}
        {...view.invite}
        busy={busy}
        onJoin={() => {
          // Goes first because no sheet is drawn while the invitation shows, and a failed join
          // needs the sheet for its sentence.
          onPutAway();
          void go();
        }}
        onDismiss={onPutAway}
      />
    );
  }
  return (
    <>
      <LobbyPill
        {...view}
        bottom={bottom}
        me={me}
        busy={busy}
        onOpen={open}
        onAction={() => void go()}
        onDismiss={() => dismiss(game.id)}
      />
      <LobbySheet
        {...view}
        open={isOpen}
        seated={view.people}
        seats={game.seats}
        me={me}
        busy={busy}
        error={error}
        onMain={() => void go()}
        onWatch={play}
        onMute={() => void mute()}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
