export { LocationPermissionScreen as default } from '@/account/screens/LocationPermissionScreen';
