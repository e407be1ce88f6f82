export { EmailScreen as default } from '@/account/screens/EmailScreen';
