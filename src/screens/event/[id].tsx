export { EventScreen as default } from '@/shell/retiredScreens';
