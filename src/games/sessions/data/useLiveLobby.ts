/*
 * Keeps one live lobby per user id in state, wired to the circle games, the room members and the
 * server clock. An effect starts it and hands React whatever start returns as the cleanup; the
 * caller reads the lobby and the time from its two stores.
 */
import { useEffect, useState } from 'react';
import { syncServerClock } from '@/backend/client/syncServerClock';
import { roomMembers } from '@/rooms/members';
import { type Rooms, useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { onAnyCircleGame } from './anyCircleGame';
import { listLiveLobbies } from './circleGames';
import { createLiveLobby } from './liveLobby';
import { lobbyDue, lobbyRoster } from './lobbies';

const begin = (userId: string | null, { allRooms }: Rooms) => ({
  userId,
  live: createLiveLobby(userId, {
    list: listLiveLobbies,
    roster: lobbyRoster,
    members: roomMembers,
    due: lobbyDue,
    follow: (onGame, onMissed) => onAnyCircleGame(allRooms, onGame, onMissed),
    syncClock: syncServerClock,
  }),
});

/** The lobby that calls the signed-in user, if one does, and the server's time for its clock. */
export function useLiveLobby(userId: string | null) {
  const rooms = useRoomStores();
  const [held, setHeld] = useState(() => begin(userId, rooms));
  // Setting state during the render makes React render again before it shows the old user's lobby.
  // The id kept beside the lobby ends the loop.
  if (held.userId !== userId) setHeld(begin(userId, rooms));
  const { live } = held;
  useEffect(() => live.start(), [live]);
  return {
    lobby: useStore(live.lobby),
    now: useStore(live.now),
    dismiss: live.dismiss,
    refresh: live.refresh,
  };
}
