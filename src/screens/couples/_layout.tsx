export { CouplesLayout as default } from '@/couples/room/CouplesLayout';
