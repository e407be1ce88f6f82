export { CouplesHome as default } from '@/couples/room/CouplesHome';
