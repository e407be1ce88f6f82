export { InvitationsScreen as default } from '@/circles/InvitationsScreen';
