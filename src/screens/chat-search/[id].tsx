export { SearchScreen as default } from '@/details/media/SearchScreen';
