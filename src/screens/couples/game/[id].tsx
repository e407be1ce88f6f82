export { CoupleGameScreen as default } from '@/games/sessions/CoupleGameScreen';
