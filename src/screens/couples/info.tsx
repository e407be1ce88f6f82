export { CoupleInfoScreen as default } from '@/couples/settings/CoupleInfoScreen';
