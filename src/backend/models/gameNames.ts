import type { GameKind } from './cards';

/** What a game is called wherever it is named. */
export const GAME_CARD_NAME: Record<GameKind, string> = {
  tictactoe: 'Tic-tac-toe',
  connect4: 'Connect four',
  trivia: 'Trivia',
  dice: 'Dice',
  truthdare: 'Truth or dare',
  bottle: 'Spin the bottle',
  ayo: 'Ayo',
  mostlikely: 'Most Likely To',
  thisorthat: 'This or That',
  rather: 'Would You Rather',
  truths: 'Two Truths and a Lie',
  story: 'Story Chain',
  draw: 'Draw and Guess',
  blockade: 'Blockade',
  hotcold: 'Hot and Cold',
};
