export { NewCircleNameScreen as default } from '@/circles/NewCircleNameScreen';
