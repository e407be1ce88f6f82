export { JoinScreen as default } from '@/circles/JoinScreen';
