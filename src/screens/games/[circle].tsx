export { GroupGamesScreen as default } from '@/games/sessions/GroupGamesScreen';
