import { useState } from 'react';
import { StatusBar } from 'react-native';
import { takeFromThread } from '@/conversation/attach/viewerHandoff';
import { NotHere } from '@/ui/routeStates';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { DarkStage } from '@/design/theme/stages';
import { useTakenBack } from './useTakenBack';
import { Viewer } from './Viewer';

/** The photos and videos of a chat over the whole screen, as whoever opened it handed them over. */
export function ViewerScreen() {
  const [handoff] = useState(takeFromThread);
  const gone = useTakenBack(handoff?.roomId, handoff?.items[0]?.createdAt); // the oldest comes first
  if (!handoff?.items.length) return <NotHere title="Photos and videos" />;
  return (
    <DarkStage>
      <StatusBar barStyle="light-content" />
      <CoupleRoomLock roomId={handoff.roomId} title="Photos and videos">
        <Viewer items={handoff.items} start={handoff.start} gone={gone} />
      </CoupleRoomLock>
    </DarkStage>
  );
}
