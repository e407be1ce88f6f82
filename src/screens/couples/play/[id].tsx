export { CouplePlayScreen as default } from '@/games/sessions/CouplePlayScreen';
