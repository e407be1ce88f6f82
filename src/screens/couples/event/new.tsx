export { NewCoupleEventScreen as default } from '@/plans/NewCoupleEventScreen';
