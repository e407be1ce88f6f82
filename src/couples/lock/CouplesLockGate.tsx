/*
 * Shows or covers the couple's room according to the signed-in user and the state of the lock. The
 * children are first mounted when the gate opens, and from then on they stay mounted and are only
 * hidden when it shuts. While it is shut, the user sees a notice if the lock couldn't be read, the
 * PIN screen if the lock is on, or else an empty room screen.
 */
import { Activity, type ReactNode, useEffect, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { useFocused } from '@/design/motion/useAwake';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { RoomButton } from '../kit/buttons';
import { RoomNote } from '../kit/feedback';
import { CentredHeader } from '../kit/headers';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';
import { RoomStage } from '../kit/RoomStage';
import { useCouple } from '../room/CoupleContext';
import { holdSecure, setLockedRoom } from './lockDevice';
import { LockScreen } from './LockScreen';
import { couplesLock, useCouplesLock } from './useCouplesLock';

/**
 * Stands before the couple's room, inside its provider. What was open stays under the lock, out of sight and at rest:
 * choosing a photo for a memory can take longer than the room stays open.
 */
export function CouplesLockGate({ children }: { children: ReactNode }) {
  const { session } = useAuth();
  const userId = session?.user.id ?? null;
  const { ready, failed, on, unlocked, config } = useCouplesLock(userId);
  const { room, accent } = useCouple();
  const roomId = room?.id;
  const isFocused = useFocused();
  // The lock's state and the room's id can arrive in either order, so the effect depends on both
  // and acts once both are there.
  useEffect(() => {
    if (on && roomId) setLockedRoom(roomId);
  }, [on, roomId]);
  // What holdSecure returns becomes the effect's cleanup, so it runs when the screen loses focus,
  // the lock goes off or the gate unmounts.
  useEffect(() => (on && isFocused ? holdSecure() : undefined), [on, isFocused]);

  const isOpen = userId !== null && ready && (!on || unlocked); // nobody is shown anything while they sign out
  const [wasOpen, setWasOpen] = useState(isOpen);
  // Set while rendering, so React renders again at once and the children come up without an empty
  // frame between. The check on wasOpen stops this from looping, and nothing sets it back to
  // false, which is what keeps the children's state through a later lock.
  if (isOpen && !wasOpen) setWasOpen(true);
  return (
    <>
      {wasOpen && <Activity mode={isOpen ? 'visible' : 'hidden'}>{children}</Activity>}
      {!isOpen && (
        <Dev2Scope variant="room" shared={accent}>
          <RoomStage shared={accent}>
            {failed ? (
              <ShutRoom />
            ) : ready && on && config ? (
              <LockScreen config={config} />
            ) : (
              <RoomScreen>{null}</RoomScreen>
            )}
          </RoomStage>
        </Dev2Scope>
      )}
    </>
  );
}

function ShutRoom() {
  const { bottom } = useSafeAreaInsets();
  return (
    <RoomScreen>
      <CentredHeader title="Couples" />
      <RoomBody bottom={bottom + 40} gap={18}>
        <RoomNote>We couldn't check the lock on this phone, so the room stays shut. Try again.</RoomNote>
        <RoomButton variant="quiet" label="Try again" onPress={() => void couplesLock.reload()} />
      </RoomBody>
    </RoomScreen>
  );
}
