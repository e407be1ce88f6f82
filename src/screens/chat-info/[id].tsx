export { RoomInfoScreen as default } from '@/details/info/RoomInfoScreen';
