export { JoinConflictScreen as default } from '@/shell/retiredScreens';
