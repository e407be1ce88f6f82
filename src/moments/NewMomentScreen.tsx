/*
 * Opens the composer for the kind named in the route; anything but photo or video, a missing value
 * included, becomes text.
 */
import { useLocalSearchParams } from 'expo-router';
import { StatusBar } from 'react-native';
import { MomentStage } from '@/design/theme/stages';
import { NewMoment } from './compose/NewMoment';

export function NewMomentScreen() {
  const { kind } = useLocalSearchParams<{ kind?: string }>();
  return (
    <MomentStage>
      <StatusBar barStyle="light-content" />
      <NewMoment kind={kind === 'photo' || kind === 'video' ? kind : 'text'} />
    </MomentStage>
  );
}
