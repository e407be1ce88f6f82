import type { GameScope } from '@/backend/models/game';

type Props = { roomId: string; scope: GameScope; me: string | null };

/** The room's games that wait for the user. There are no games yet. */
export function TurnStrip(_props: Props) {
  return null;
}
