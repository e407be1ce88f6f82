export { Lists as default } from '@/plans/lists/Lists';
