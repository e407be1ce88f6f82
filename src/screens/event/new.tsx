export { NewEvent as default } from '@/plans/dates/NewEvent';
