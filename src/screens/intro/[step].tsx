export { IntroScreen as default } from '@/account/screens/IntroScreen';
