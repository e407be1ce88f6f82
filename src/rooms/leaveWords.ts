import type { Room } from './room';
import { isCouple, isDirect } from './roomKinds';

/** What the user is asked before they leave a room with these others, who are null until they are known. */
export function leaveWords(room: Pick<Room, 'kind' | 'name'>, others: readonly string[] | null) {
  const [them = 'them'] = others ?? [];
  const isLast = others?.length === 0;
  if (isDirect(room)) {
    return {
      title: 'Delete chat?',
      body: `This ends your connection with ${them}, and the chat is deleted for both of you. They aren't told why. Circles you share are not affected.`,
      confirm: 'Delete chat',
      working: 'Deleting…',
    };
  }
  if (isCouple(room)) {
    const told = isLast ? '' : ` ${others ? them : 'Your partner'} will see that the room was closed, but not why.`;
    return {
      title: 'Leave the room?',
      body: `Leaving closes this room for both of you and deletes your chat, memories, plans, answers, games and dates.${told}`,
      confirm: 'Close the room',
      working: 'Closing the room…',
    };
  }
  const unlessLast = others ? '' : " If you're the last one here, the circle is deleted, with all that is in it.";
  return {
    title: `Leave ${room.name}?`,
    body: isLast
      ? "You're the last one here. The circle is deleted, with all that is in it."
      : `You'll stop seeing everyone here, and they'll stop seeing you. Your messages stay in the chat. To come back, someone here has to let you in again.${unlessLast}`,
    confirm: `Leave ${room.name}`,
    working: 'Leaving…',
  };
}
