export { GrantsScreen as default } from '@/account/screens/GrantsScreen';
