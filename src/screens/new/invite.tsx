export { NewCircleInviteScreen as default } from '@/circles/NewCircleInviteScreen';
