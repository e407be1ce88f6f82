export { HotAndColdScreen as default } from '@/games/party/hot-and-cold/HotAndColdScreen';
