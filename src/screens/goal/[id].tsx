export { GoalScreen as default } from '@/plans/GoalScreen';
