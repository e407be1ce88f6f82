export { RoomCodeScreen as default } from '@/circles/RoomCodeScreen';
