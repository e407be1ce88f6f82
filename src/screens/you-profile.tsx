export { ProfileScreen as default } from '@/settings/you/ProfileScreen';
