type Props = {
  /** The seeds of the twelve pits. */
  pits: readonly number[];
  /** By seat. */
  stores: readonly number[];
  /** In dp. */
  width?: number;
  fitWidth?: number;
  /** The board is drawn from this seat's side; 0 for those who watch. */
  mySeat?: 0 | 1 | 2;
  lastPit?: number | null;
  /** The lit pits. */
  highlight?: readonly number[];
  disabled?: boolean;
  /** Called only for a lit pit with seeds. */
  onPitPress?: (pit: number) => void;
  nameOf?: (seat: number) => string;
};

/** The carved board with its seeds. It isn't there yet, and leaves its place empty. */
export function AyoBoard3D(_props: Props) {
  return null;
}
