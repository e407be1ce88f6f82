export { Shimmer as GMShimmer } from '@/design/motion/Shimmer';
