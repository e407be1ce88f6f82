export { RegisterScreen as default } from '@/account/screens/RegisterScreen';
