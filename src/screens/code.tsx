export { CodeScreen as default } from '@/shell/retiredScreens';
