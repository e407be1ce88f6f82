export { DarkSheet as default } from '@/presence/status/DarkSheet';
