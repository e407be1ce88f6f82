export { StarredScreen as default } from '@/details/media/StarredScreen';
