export { DiceScreen as default } from '@/games/board/DiceScreen';
