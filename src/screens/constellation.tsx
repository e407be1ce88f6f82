export { ConstellationScreen as default } from '@/shell/retiredScreens';
