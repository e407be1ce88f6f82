export { ScanScreen as default } from '@/circles/ScanScreen';
