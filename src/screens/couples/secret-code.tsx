export { SafetyCodeScreen as default } from '@/couples/secret/SafetyCodeScreen';
