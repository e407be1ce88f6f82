/** The room whose Watch is on the screen: nothing tells the user there what is watched in it. */
let openRoom: string | null = null;

export function setWatchOpen(roomId: string | null): void {
  openRoom = roomId;
}

export const watchOpenFor = (): string | null => openRoom;
