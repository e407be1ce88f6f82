export { GroupPlayScreen as default } from '@/games/sessions/GroupPlayScreen';
