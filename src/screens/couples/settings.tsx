export { CoupleSettingsScreen as default } from '@/couples/settings/CoupleSettingsScreen';
