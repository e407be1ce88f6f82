export { MediaScreen as default } from '@/details/media/MediaScreen';
