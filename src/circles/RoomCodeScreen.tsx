import { Redirect, useLocalSearchParams } from 'expo-router';
import { joinRoute } from '@/account/journey';

/** Where the links lead that invite to a room. */
export function RoomCodeScreen() {
  const { code = '' } = useLocalSearchParams<{ code?: string }>();
  return <Redirect href={joinRoute(code)} />;
}
