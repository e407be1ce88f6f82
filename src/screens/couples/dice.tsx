export { DiceScreen as default } from '@/games/board/dice/DiceScreen';
