export { UnknownScreen as default } from '@/shell/retiredScreens';
