/*
 * Ties a star store to a component: it is made for the room, started in an effect, and read again
 * when the connection returns. Without a real room the store gets null and asks nothing.
 */
import { useEffect, useState } from 'react';
import { onBackOnline } from '@/backend/client/online';
import { useStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { createStars } from './stars';
import { listStarred, starMessage, unstarMessage } from './starsData';

const holderFor = (roomId: string | null) =>
  createStars(roomId, { list: listStarred, star: starMessage, unstar: unstarMessage });

/** The ids of the messages that the user has starred in a room. */
export function useStars(roomId: string | null | undefined) {
  const room = isRealRoom(roomId) ? roomId : null;
  const [stars, setStars] = useState(() => holderFor(room));
  // Setting state while rendering makes React render again at once, before stars of the former
  // room can appear. The new holder has the same room, so this doesn't loop.
  if (stars.roomId !== room) setStars(holderFor(room));
  useEffect(() => stars.start(), [stars]);
  useEffect(() => onBackOnline(stars.reload), [stars]);
  return { ids: useStore(stars.ids), toggle: stars.toggle, reload: stars.reload };
}
