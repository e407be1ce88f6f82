export { ListsScreen as default } from '@/plans/ListsScreen';
