export { BlockadeScreen as default } from '@/games/board/BlockadeScreen';
