export { LiveGame as default } from '@/games/sessions/live/LiveGame';
