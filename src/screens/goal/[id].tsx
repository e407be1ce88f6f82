export { GoalScreen as default } from '@/plans/goals/GoalScreen';
