export { NewGoalScreen as default } from '@/plans/NewGoalScreen';
