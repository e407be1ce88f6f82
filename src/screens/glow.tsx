export { FeelingSheet as default } from '@/presence/status/FeelingSheet';
