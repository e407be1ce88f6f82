/** The app's own module that keeps a locked couple room out of sight. Nothing it answers matters. */
export type CouplesLock = {
  /** Which room is locked, or that none is. */
  setLockedRoom(roomId: string | null): unknown;
  /** Keeps the window out of screenshots and the list of recent apps. */
  setSecure(on: boolean): unknown;
};
