export { OwnerScreen as default } from '@/settings/owner/OwnerScreen';
