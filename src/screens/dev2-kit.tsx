export { KitScreen as default } from '@/settings/kit/KitScreen';
