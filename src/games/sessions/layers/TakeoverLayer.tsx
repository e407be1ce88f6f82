/*
 * Waits for games that the partner starts in the couple's room and lays a full-screen call over
 * whatever is open. `createPlayCalls` gets the live sources and decides what rings; its `call`
 * store holds one call at a time, and `Ring` turns that into texts and answers. An answer that
 * succeeds and a call that runs out both go through `end`, which empties the store and so takes
 * the screen away.
 */
import { router, usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useServerTime } from '@/backend/client/useServerTime';
import { sendMessage } from '@/backend/data/messages';
import { gameRoute } from '@/backend/models/gameCard';
import { isCallScreen } from '@/calls/window/hasStrip';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { roomMembers } from '@/rooms/members';
import type { Room } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { onAnyCircleGame } from '../data/anyCircleGame';
import { joinCircleGame, listCircleGames, readCircleRematch } from '../data/circleGames';
import { onCoupleGames, readRematch, recentGames } from '../data/coupleGames';
import { useAttempts } from '../hub/attempts';
import { GAME_NAME } from '../model/gameKinds';
import { lobbyClock } from '../model/lobby';
import { PartnerCall } from './PartnerCall';
import { createPlayCalls, type PlayCall, RINGS_MS } from './playCalls';

/** Calls the user when their partner has started a game for the two. */
export function TakeoverLayer({ me }: { me: string | null }) {
  const room = useStore(useRoomStores().allRooms).find(isCouple);
  // The key remounts `Calls` when the user or the room changes. Without it the store made for the
  // old pair would stay in use, because a `useState` initialiser runs once per mount.
  return me && room ? <Calls key={`${me} ${room.id}`} me={me} room={room} /> : null;
}

type Props = { me: string; room: Room };

function Calls({ me, room }: Props) {
  const { allRooms } = useRoomStores();
  const path = usePathname();
  // Reads the path of the moment when a game comes in, without making the path a dependency that
  // would restart the listening on each navigation.
  const isThere = useEffectEvent((call: PlayCall) => isAt(path, call));
  const [calls] = useState(() =>
    createPlayCalls(me, room.id, {
      members: roomMembers,
      coupleGames: recentGames,
      circleGames: listCircleGames,
      followCouple: onCoupleGames,
      // This source covers the circles in `allRooms`; `createPlayCalls` drops the games that
      // belong to another room than this one.
      followCircle: (onGame, onMissed) => onAnyCircleGame(allRooms, onGame, onMissed),
    }),
  );
  // `start` returns its own stop function, which the effect passes on as its cleanup.
  useEffect(() => calls.start((call) => isThere(call)), [calls]);
  const call = useStore(calls.call);
  const partner = useStore(calls.partner);
  // The hidden call stays in the store, so no other can ring meanwhile. If its time passes before
  // the user leaves the call screen, `Ring` mounts and ends it in its first effect.
  if (!call || isCallScreen(path)) return null; // it waits for its time while people talk
  // The key gives a new game a fresh `Ring`, so an error from the last call does not carry over.
  return <Ring key={call.gameId} me={me} room={room} call={call} partner={partner} end={calls.end} />;
}

/** Whether this is the address of the game, or of the one before it, whose screen goes there by itself. */
async function isAt(path: string, { gameId, scope }: PlayCall): Promise<boolean> {
  // For `/couples/play/abc` this takes `abc`; on a path of another shape `open` is undefined and
  // the answer is no.
  const [, open] = /^\/(?:couples\/game|couples\/play|games\/play)\/([^/?]+)/.exec(path) ?? [];
  if (!open || open === gameId) return open === gameId;
  // Only a different open game costs a read. If that fails, the promise rejects and
  // `createPlayCalls` treats the user as not there.
  return (await (scope === 'couple' ? readRematch(open) : readCircleRematch(open))) === gameId;
}

type RingProps = Props & { call: PlayCall; partner: string; end: () => void };

function Ring({ me, room, call, partner, end }: RingProps) {
  const { gameId, scope, kind, trivia, until } = call;
  // Also bounds the clock: with `until` 45 seconds ahead it would still start from the 30 of
  // `RINGS_MS`.
  const now = useServerTime(true);
  const { busy, error, run } = useAttempts();
  const isOver = now >= until;
  const endNow = useEffectEvent(end);
  // Ending changes a store, so it waits for an effect instead of happening during render.
  useEffect(() => {
    if (isOver) endNow();
  }, [isOver]);

  // With a seat already, the user goes straight to the game. An invitation to a trivia has to win
  // the seat first; if that fails the call stays up with the error, and can be tried again until
  // it runs out.
  async function join() {
    if (!trivia?.ask) {
      end();
      return router.navigate(gameRoute(scope, gameId));
    }
    const act = () => joinCircleGame(gameId);
    const fallback = "They've stopped playing. Try again later.";
    if (!(await run({ where: 'takeover.ask', act, fallback }))) return;
    end();
    router.navigate({ pathname: '/couples/play/[id]', params: { id: gameId } });
  }
  // Ends the call only once the message has gone, so a failed one leaves the error and the pills
  // in place.
  async function soon() {
    const act = () => sendMessage(room.id, room.memberId, `In 5 min for ${GAME_NAME[kind]}.`);
    if (await run({ where: 'takeover.soon', act, fallback: "That didn't send. Try again." })) end();
  }

  return (
    <Dev2Scope>
      <TriviaScope mode="couple" dark>
        <PartnerCall
          open
          kicker={trivia?.kicker ?? `${partner} is calling you to play`}
          name={partner}
          userId={call.from}
          me={me}
          title={trivia?.title ?? GAME_NAME[kind]}
          sub={trivia ? 'Join them?' : null}
          clock={lobbyClock(Math.min(until, now + RINGS_MS), now) ?? '0:00'}
          busy={busy}
          error={error}
          onJoin={() => void join()}
          onSoon={() => void soon()}
          onLater={end}
        />
      </TriviaScope>
    </Dev2Scope>
  );
}
