export { NewGoal as default } from '@/plans/goals/NewGoal';
