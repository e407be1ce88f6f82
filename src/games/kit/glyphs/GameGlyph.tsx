/*
 * Looks up the icon component for a kind of game and draws it with the given size and colour.
 */
import type { GameKind } from '@/backend/models/game';
import type { Icon, IconProps } from '@/ui/icon';
import * as icons from './icons';

/**
 * The Record type demands an entry for each GameKind, so a kind added there fails to compile until
 * it has an icon here.
 */
const glyphs: Record<GameKind, Icon> = {
  tictactoe: icons.GameGrid,
  connect4: icons.FourDiscs,
  ayo: icons.Pits,
  trivia: icons.Question,
  dice: icons.Die,
  truthdare: icons.Heart,
  bottle: icons.BottleGlyph,
  mostlikely: icons.FaceHex,
  thisorthat: icons.SplitCard,
  rather: icons.Fork,
  truths: icons.ThreeLines,
  story: icons.ChainLinks,
  draw: icons.Pencil,
  blockade: icons.WallGrid,
  hotcold: icons.HeatRings,
};

/** The icon of a game. A kind of a newer backend has none. */
export function GameGlyph({ kind, ...drawing }: Pick<IconProps, 'size' | 'color'> & { kind: GameKind }) {
  const Glyph: Icon | undefined = glyphs[kind];
  return Glyph ? <Glyph {...drawing} /> : null;
}
