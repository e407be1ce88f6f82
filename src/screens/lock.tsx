export { LockScreen as default } from '@/shell/retired/LockScreen';
