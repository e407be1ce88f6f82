export { Shared as default } from '@/plans/goals/Shared';
