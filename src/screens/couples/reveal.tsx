export { RevealScreen as default } from '@/couples/rounds/RevealScreen';
