import { readHidden } from '@/rooms/hiddenMessages';
import { listStarred, type StarredMessage } from '@/rooms/stars/starsData';

/** The user's newest stars, in one room or in all, without the messages that they have deleted for themselves. */
export async function shownStars(roomId?: string): Promise<StarredMessage[]> {
  const stars = await listStarred(roomId);
  const rooms = [...new Set(stars.map((star) => star.roomId))];
  const hidden = new Set((await Promise.all(rooms.map(readHidden))).flat());
  return stars.filter(({ messageId }) => !hidden.has(messageId));
}
