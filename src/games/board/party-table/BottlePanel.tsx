import { View } from 'react-native';
import { PillButton } from '@/games/kit/gold/goldButtons';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { BOTTLE_MAX, BottleRing3D } from '@/games/kit/pieces/BottleRing3D';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { canSpin, lastTurnLine } from './partyMaths';
import { spinBottle } from './partyTable';
import { TruthOrDareTurn } from './TruthOrDareTurn';

export function BottlePanel({ game, me, busy, act, nameOf, seatColours, width }: TablePanelProps) {
  if (game.status === 'open') return null;
  const { id, board, players } = game;
  const isActive = game.status === 'active';
  const last = isActive ? lastTurnLine(game, nameOf) : null;
  const spin = () => act('spin', () => spinBottle(id), "The bottle didn't spin. Try again.");
  return (
    <View style={{ gap: 14 }}>
      <BottleRing3D
        board={board}
        players={players}
        size={Math.min(width, BOTTLE_MAX)}
        colours={seatColours}
        nameOf={nameOf}
      />
      {last && <GMLine>{last}</GMLine>}
      {canSpin(game, me) && <PillButton label={busy ? 'Spinning…' : 'Spin'} disabled={busy} onPress={spin} />}
      {isActive && <TruthOrDareTurn game={game} me={me} nameOf={nameOf} />}
    </View>
  );
}
