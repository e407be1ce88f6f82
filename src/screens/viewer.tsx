export { ViewerScreen as default } from '@/details/viewer/ViewerScreen';
