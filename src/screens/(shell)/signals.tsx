export { CirclesTab as default } from '@/conversation/list/CirclesTab';
