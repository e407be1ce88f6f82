export { JoinRequestScreen as default } from '@/circles/JoinRequestScreen';
