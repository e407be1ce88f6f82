export { InviteScreen as default } from '@/circles/InviteScreen';
