export { BlockadeScreen as default } from '@/games/board/blockade/BlockadeScreen';
