export { ConstellationScreen as default } from '@/shell/retired/ConstellationScreen';
