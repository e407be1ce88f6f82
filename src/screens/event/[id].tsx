export { EventScreen as default } from '@/shell/retired/EventScreen';
