type Props = {
  roomId: string;
  /** What stays free below. */
  bottom: number;
  /** What to open first, in place of what the room showed last. */
  opening?: 'history';
};

/** Where a room watches together. Empty until the app can. */
export function WatchRoom(_props: Props) {
  return null;
}
