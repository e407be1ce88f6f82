export { CalendarScreen as default } from '@/plans/CalendarScreen';
