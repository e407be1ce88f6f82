export { Send as default } from '@/shell/SendSheet';
