import { GMScoreStrip, type ScoreSide } from '@/games/kit/gm/GMScoreStrip';

type HeaderSide = Omit<ScoreSide, 'you'> & { userId: string };

type Props = {
  me: string | null;
  left: HeaderSide;
  right: HeaderSide;
  figure?: readonly [number, number] | null;
  figureLabel?: string;
  /** Keeps the strip's own margins, where nothing else gives it any. */
  bare?: boolean;
};

/** The two who play, how each of them stands, and a figure between them. */
export function ScoreHeader({ me, left, right, figure, figureLabel, bare = false }: Props) {
  // For those who watch, the first one has the user's colour, as on the board.
  const first = right.userId === me ? right : left;
  const sideOf = (side: HeaderSide) => ({ ...side, you: side === first });
  return (
    <GMScoreStrip
      left={sideOf(left)}
      right={sideOf(right)}
      figure={figure}
      figureLabel={figureLabel}
      style={bare ? undefined : FRAMED}
    />
  );
}

const FRAMED = { marginTop: 0, marginHorizontal: 0 };
