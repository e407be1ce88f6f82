export { NewMemoryScreen as default } from '@/couples/memories/NewMemoryScreen';
