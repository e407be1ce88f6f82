export { PlayGroupGame as default } from '@/games/sessions/live/PlayGroupGame';
