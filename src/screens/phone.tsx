export { PhoneScreen as default } from '@/shell/retiredScreens';
