export { SharedTab as default } from '@/plans/SharedTab';
