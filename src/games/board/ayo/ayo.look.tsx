/*
 * Draws the ayo table with made-up games, each export one state to look at. Table fills in
 * players, turn and board, lets its props replace them, and puts AyoPanel in the game frame. Its
 * act does nothing, so a press never changes the board.
 */
import { useWindowDimensions } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import type { CircleGame } from '@/backend/models/game';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { AyoPanel } from './AyoPanel';

const names: Record<string, string> = { ada: 'You', noor: 'Annabel-Charlotte' };

function Table({ me = 'ada', ...fields }: Partial<CircleGame> & { me?: string | null }) {
  // Holds 48 seeds in all. The 4 at the end makes lastPit 3, the pit with 12 seeds.
  const board = [0, 3, 1, 12, 1, 0, 2, 0, 5, 1, 2, 0, 13, 8, 4];
  const game = aGame({ kind: 'ayo', players: ['ada', 'noor'], turn: 'ada', board, ...fields });
  const width = useWindowDimensions().width - 44;
  const nameOf = (user: string | null) => names[user ?? ''] ?? 'Someone';
  return (
    <GameFrame title="Ayo" subtitle="You vs Annabel-Charlotte">
      <AyoPanel game={game} me={me} busy={false} act={() => {}} nameOf={nameOf} seatColours={[]} width={width} />
    </GameFrame>
  );
}

export const MyMove = () => <Table />;
/** From an empty pit to more seeds than can be drawn. */
export const Heaps = () => <Table board={[0, 1, 4, 16, 40, 2, 0, 3, 15, 17, 5, 9, 36, 40, 3]} />;
export const Second = () => <Table players={['noor', 'ada']} />;
/**
 * A null gets past the default of me, which only replaces undefined.
 */
export const Watching = () => (
  <Dev2Scope variant="room">
    <Table me={null} status="won" board={[1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 20, 26, 1]} />
  </Dev2Scope>
);
