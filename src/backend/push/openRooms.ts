/** The rooms on screen, the newest last. A room can be there twice, as under a screen of its own. */
const open: { roomId: string }[] = [];

/** Says that a room is on screen, until the returned function is called. */
export function markOpen(roomId: string): () => void {
  const entry = { roomId };
  open.push(entry);
  return () => {
    const at = open.indexOf(entry);
    if (at !== -1) open.splice(at, 1);
  };
}

/** What a couple's secret chat counts as here: the room's ordinary chat doesn't show what is written in it. */
export const secretChatOf = (roomId: string): string => `secret-${roomId}`;

export const openRoom = (): string | null => open.at(-1)?.roomId ?? null;

export const isOpen = (roomId: string | null | undefined): boolean => open.some((entry) => entry.roomId === roomId);
