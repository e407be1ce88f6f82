export { QuietHoursScreen as default } from '@/settings/notifications/QuietHoursScreen';
