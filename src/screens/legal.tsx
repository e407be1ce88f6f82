export { LegalScreen as default } from '@/account/screens/LegalScreen';
