export { DevicesScreen as default } from '@/account/screens/DevicesScreen';
