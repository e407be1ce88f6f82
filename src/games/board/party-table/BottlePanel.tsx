/*
 * Shows the bottle among the players, with the last turn's line and a spin button for whoever may
 * spin, and the prompt card below while the game is active. After the game the ring stays, without
 * the rest.
 */
import { StyleSheet, View } from 'react-native';
import { useInSight } from '@/games/kit/frame/inSight';
import { PillButton } from '@/games/kit/gold/goldButtons';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { BOTTLE_MAX, BottleRing3D } from '@/games/kit/pieces/BottleRing3D';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { canSpin, lastTurnLine, partyBoard } from './partyMaths';
import { spinBottle } from './partyTable';
import { TruthOrDareTurn } from './TruthOrDareTurn';

export function BottlePanel({ game, me, busy, act, nameOf, seatColours, width }: TablePanelProps) {
  const { id, board, players, status } = game;
  const { stage, spins } = partyBoard(board);
  const isActive = status === 'active';
  // The key changes with the stage and the spin count. During a prompt it is null, because
  // TruthOrDareTurn passes a key for its own card.
  const table = useInSight(isActive && stage !== 'prompt' ? `${stage} ${spins}` : null);
  // Must stay below the hook, which has to run on each render.
  if (status === 'open') return null;
  const last = isActive ? lastTurnLine(game, nameOf) : null;
  const spin = () => act('spin', () => spinBottle(id), "The bottle didn't spin. Try again.");
  return (
    <View style={styles.column}>
      <View ref={table} style={styles.column}>
        <BottleRing3D
          board={board}
          players={players}
          size={Math.min(width, BOTTLE_MAX)}
          colours={seatColours}
          nameOf={nameOf}
        />
        {last && <GMLine>{last}</GMLine>}
        {canSpin(game, me) && <PillButton label={busy ? 'Spinning…' : 'Spin'} disabled={busy} onPress={spin} />}
      </View>
      {isActive && <TruthOrDareTurn game={game} me={me} nameOf={nameOf} />}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 14 } });
