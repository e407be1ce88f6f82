export { DistanceScreen as default } from '@/presence/DistanceScreen';
