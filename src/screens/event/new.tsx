export { NewEventScreen as default } from '@/plans/NewEventScreen';
