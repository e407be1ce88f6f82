export { UsTab as default } from '@/couples/room/UsTab';
