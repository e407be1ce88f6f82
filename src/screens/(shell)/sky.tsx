export { HomeTab as default } from '@/presence/home/HomeTab';
