export { MomentScreen as default } from '@/moments/MomentScreen';
