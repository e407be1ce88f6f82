export { ThreadScreen as default } from '@/conversation/thread/ThreadScreen';
