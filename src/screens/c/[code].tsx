export { PersonalCodeScreen as default } from '@/circles/PersonalCodeScreen';
