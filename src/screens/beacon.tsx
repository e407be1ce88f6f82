export { SharingScreen as default } from '@/presence/SharingScreen';
