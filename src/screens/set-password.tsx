export { SetPasswordScreen as default } from '@/account/screens/SetPasswordScreen';
