export { SendSheet as default } from '@/shell/SendSheet';
