export { JoinConflictScreen as default } from '@/shell/retired/JoinConflictScreen';
