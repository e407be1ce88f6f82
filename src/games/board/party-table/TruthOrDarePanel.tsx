/*
 * Puts the prompt card above the line about the last turn while the game is active, and shows
 * nothing in any other status.
 */
import { GMLine } from '@/games/kit/gm/gmTexts';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { lastTurnLine } from './partyMaths';
import { TruthOrDareTurn } from './TruthOrDareTurn';

export function TruthOrDarePanel({ game, me, nameOf }: TablePanelProps) {
  if (game.status !== 'active') return null;
  const last = lastTurnLine(game, nameOf);
  return (
    <>
      <TruthOrDareTurn game={game} me={me} nameOf={nameOf} />
      {last && <GMLine>{last}</GMLine>}
    </>
  );
}
