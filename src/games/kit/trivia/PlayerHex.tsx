import { GameHex } from '../look/GameHex';
import { useTrivia } from '../look/gameLook';
import { hexOf, initialOf } from '../look/players';

type Props = {
  userId: string;
  name: string;
  me: string | null;
  w: number;
  h: number;
  /** Of the letter. */
  size: number;
  ring?: string;
  inner?: { w: number; h: number };
};

/** Somebody in a game, in the colours that they have there. */
export function PlayerHex({ userId, name, me, ...drawing }: Props) {
  return <GameHex {...hexOf(useTrivia(), userId, me)} letter={initialOf(name)} {...drawing} />;
}
