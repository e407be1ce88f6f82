import { useLocalSearchParams } from 'expo-router';
import { useRooms } from '@/rooms/RoomsContext';

/** Those of the user's people with whom a new circle was begun, as its address names them. */
export function useInvitedFirst() {
  const { with: userIds = '' } = useLocalSearchParams<{ with?: string }>();
  const asked = new Set(String(userIds).split(','));
  return useRooms().connections.filter(({ status, userId }) => status === 'accepted' && asked.has(userId));
}
