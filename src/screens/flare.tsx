export { CheckInSheet as default } from '@/presence/status/CheckInSheet';
