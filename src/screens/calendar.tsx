export { Calendar as default } from '@/plans/dates/Calendar';
