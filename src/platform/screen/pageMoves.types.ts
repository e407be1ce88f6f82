/**
 * Says when views may have begun to move on the screen, and when they stand still again. Answers the release. Where nobody
 * can tell, they may always move.
 */
export type OnMoves = (tell: (mayMove: boolean) => void) => () => void;
