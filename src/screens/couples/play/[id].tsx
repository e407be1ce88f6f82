export { PlayCoupleGame as default } from '@/games/sessions/live/PlayGroupGame';
