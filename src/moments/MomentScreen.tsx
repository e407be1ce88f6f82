/*
 * Opens the viewer on the id from the route, or a fallback when that id fails the check; the key
 * remounts the viewer when the id changes.
 */
import { useLocalSearchParams } from 'expo-router';
import { StatusBar } from 'react-native';
import { NotHere } from '@/ui/routeStates';
import { MomentStage } from '@/design/theme/stages';
import { isRealRoom } from '@/rooms/realRoom';
import { MomentViewer } from './viewer/MomentViewer';

export function MomentScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <MomentStage>
      <StatusBar barStyle="light-content" />
      {isRealRoom(id) ? <MomentViewer key={id} openedId={id} /> : <NotHere title="Moment" />}
    </MomentStage>
  );
}
