export { PersonSheet as default } from '@/circles/PersonSheet';
