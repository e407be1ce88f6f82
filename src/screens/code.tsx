export { CodeScreen as default } from '@/shell/retired/CodeScreen';
