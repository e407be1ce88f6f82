/*
 * Counts views as moving from the start until the release.
 */
import type { OnMoves } from './pageMoves.types';

export const onMoves: OnMoves = (tell) => {
  tell(true);
  return () => tell(false);
};
