export { NewMomentScreen as default } from '@/moments/NewMomentScreen';
