/*
 * Assembles the You tab from the account, the rooms and the state of sharing, and gives each
 * section what it needs. The pause runs through several of them: it changes the line in the head,
 * disables the feelings and turns the pause tile into one that ends it. The current feeling comes
 * from `useFeeling`, which is tied to the first room, while the sections further down fetch their
 * own data.
 */
import { router } from 'expo-router';
import { useAuth } from '@/account/AuthContext';
import { useMyLetter } from '@/account/useMyLetter';
import { reported } from '@/backend/client/report';
import { usePhoto } from '@/backend/media/usePhoto';
import { endClock } from '@/backend/models/time';
import { counted } from '@/counted';
import { useLightTime } from '@/presence/beacon/useLightTime';
import { useLight } from '@/presence/LightContext';
import { useRooms } from '@/rooms/RoomsContext';
import { Page } from '@/ui/dev2/settings/Page';
import { Stack } from '@/ui/dev2/settings/spacing';
import { useNear } from '@/ui/useNear';
import { Appearance } from './Appearance';
import { CircleCards } from './CircleCards';
import { FeelingCard } from './FeelingCard';
import { Invitations } from './Invitations';
import { PrivacyTiles } from './PrivacyTiles';
import { useFeeling } from './useFeeling';
import { YouFoot } from './YouFoot';
import { YouHead } from './YouHead';
import { YouRows } from './YouRows';

/**
 * Route names of screens this tab leads to, without the leading slash. Declared outside the
 * component, so `useNear` gets the same array on each render.
 */
const NEAR = ['you-profile', 'beacon', 'notifications', 'home-layout'];

/** The user's own corner: how they are, what others see of it, and every setting. */
export function YouTab() {
  const { profile, session } = useAuth();
  const { allRooms, roomsWithCouple, loaded, failed } = useRooms();
  const { darkUntil, isDark, relight } = useLight();
  const now = useLightTime(darkUntil?.getTime()); // a pause ends before the user's eyes
  // Undefined when there are no rooms, which the hook accepts.
  const feeling = useFeeling(roomsWithCouple[0]?.id);
  // Null unless a pause with a known end is running. The head and the tile both rely on that to
  // fall back to their usual words with `??`.
  const pausedUntil = isDark() && darkUntil ? `Paused until ${endClock(darkUntil.toISOString(), now)}` : null;
  useNear(NEAR);
  // Used for both press targets in the head.
  const openProfile = () => router.navigate('/you-profile');
  return (
    <Page
      tab
      head={
        <YouHead
          name={profile?.display_name || 'You'}
          letter={useMyLetter()}
          photoUri={usePhoto('avatars', profile?.photo_path)}
          email={session?.user.email}
          line={pausedUntil ?? (loaded && !failed ? sharingLine(roomsWithCouple.length) : ' ')}
          onPress={openProfile}
        />
      }
    >
      <Stack gap={28}>
        <Stack>
          <FeelingCard
            {...feeling}
            disabled={isDark() || allRooms.length === 0}
            onPick={(key) => void feeling.pick(key)}
            onOwn={() => router.navigate('/glow')}
          />
          <PrivacyTiles
            sees={{ title: 'Who sees what', sub: 'Place, feeling, battery', onPress: () => router.navigate('/beacon') }}
            pause={{
              title: isDark() ? 'Start sharing again' : 'Pause sharing',
              sub: pausedUntil ?? 'Go quiet for a while',
              // The same tile does opposite things: during a pause it resumes sharing at once,
              // otherwise it opens the screen for starting a pause. A failed resume goes to
              // `reported`, so the promise isn't left with an unhandled rejection.
              onPress: () => (isDark() ? void relight().catch(reported('you.relight')) : router.navigate('/dark')),
            }}
          />
        </Stack>
        <Stack gap={16}>
          <CircleCards />
          <Invitations />
        </Stack>
        <Appearance />
        <YouRows />
        <YouFoot />
      </Stack>
    </Page>
  );
}

/**
 * Called only once the rooms have loaded without failure; until then the head shows a blank,
 * because 0 would wrongly claim that there is no circle. With 2 rooms, `counted` supplies the
 * number and noun after "Sharing with".
 */
function sharingLine(circles: number): string {
  if (circles === 0) return 'Not in a circle yet';
  return `Sharing with ${counted(circles, 'circle')}`;
}
