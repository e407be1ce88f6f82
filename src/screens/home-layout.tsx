export { HomeLayoutScreen as default } from '@/presence/home/HomeLayoutScreen';
