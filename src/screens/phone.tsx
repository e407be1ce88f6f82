export { PhoneScreen as default } from '@/shell/retired/PhoneScreen';
