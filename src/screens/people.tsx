export { PeopleScreen as default } from '@/circles/PeopleScreen';
