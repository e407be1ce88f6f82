export { MembersScreen as default } from '@/circles/MembersScreen';
