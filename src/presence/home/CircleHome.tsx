/*
 * Draws the home of one circle. The ledger, the clock, the pause and the network state are put
 * together into one `sky`, and the hero, the picker and the member list all read from it, so they
 * agree on the time and the situation. The preferences then decide which blocks show and in what
 * order. A pause takes precedence over the list of people, which gives way to the note about when
 * the pause ends.
 */
import { useState } from 'react';
import { useOnline } from '@/backend/client/online';
import { HomeMoments } from '@/moments/HomeMoments';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { UpdateNote } from '@/settings/device/updates/UpdateNote';
import { IconBubble, IconEye, IconGear, IconMap, IconMoon, IconPlay, IconPlus } from '@/ui/dev2/icons';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { useMyPoint } from '../beacon/useMyPoint';
import { useLight } from '../LightContext';
import { isDarkAt } from '@/rooms/ledger/presence';
import { useNear } from '@/ui/useNear';
import { circleCaption } from './captions';
import { CirclePill } from './kit/CirclePill';
import { HeroBlock } from './kit/HeroBlock';
import { HomeChats } from './kit/HomeChats';
import type { HomeMenuEntry } from './kit/HomeMenu';
import { useHomePrefs } from './kit/homePrefs';
import { HomeView } from './kit/HomeView';
import { heroLabel, sayDistance } from './kit/heroWords';
import { OfflineBanner } from './kit/OfflineBanner';
import { opens } from './kit/opens';
import { useHeaderPhoto } from './kit/useHeaderPhoto';
import { Members } from './Members';
import { MySharing, PauseEnds } from './MySharing';
import { nearHome } from './nearHome';
import { ConnectionNote, LowBatteryNote, NoUpdatesNote } from './notes';
import { type Sky, skyOf } from './sky';
import { useHomeTime } from './useHomeTime';
import { useLate } from './useLate';
import { type Me, useMyFace } from './useMyFace';

/** A pull that the circle doesn't answer ends by itself. */
const LONGEST_WAIT_MS = 6000;

/** How the people of a circle are, and where, as far as each of them allows. */
export function CircleHome({ circle }: { circle: Room }) {
  // Connections belong to the user and not to the circle, so they have a refresh of their own
  // beside the ledger's.
  const { connections, refresh: refreshRooms } = useRooms();
  const ledger = useLedger(circle.id);
  const now = useHomeTime(ledger);
  const { darkUntil } = useLight();
  // Anything but a plain `false` counts as online, so a state that isn't known yet shows no
  // banner.
  const isOffline = useOnline() === false;
  // Measured against the same `now` as the rest, so a pause whose end has passed stops counting at
  // the next render, even while `darkUntil` is still set.
  const isPaused = darkUntil !== null && darkUntil.getTime() > now;
  const sky = skyOf(ledger.entries, now, { isPaused, isOffline, isReading: ledger.loading, point: useMyPoint() });
  const me = useMyFace(sky.mine);
  const photo = useHeaderPhoto();
  const [prefs] = useHomePrefs();
  const [isFixing, setFixing] = useState(false);
  const { situation, newest, low } = sky;
  // Requests that the user has sent are pending too; those are left out, since the note is about
  // the ones that came in.
  const requests = connections.filter(({ status, incoming }) => status === 'pending' && incoming).length;
  const isChatFirst = prefs.layout === 'chat';
  // True while there is nothing to show yet. A later read with entries on the screen doesn't
  // count, so a refresh doesn't bring the hero back to its reading state.
  const isEmpty = ledger.loading && ledger.entries.length === 0;
  useNear(nearHome, !isEmpty);
  // Made once and put in one of two places below: at the top, or after the sharing block when
  // chats come first. With the map turned off it is `false`, and neither place shows anything.
  const hero = prefs.map && (
    <CircleHero circle={circle} sky={sky} me={me} isReading={isEmpty} exact={prefs.exact} lights={prefs.lights} />
  );
  // The two notes that can be late are known by an id: the circle's for missing updates, the
  // member's for a low battery. The notes below ask `isLate` with the same ids, so a change here
  // has to be made there as well.
  const isLate = useLate(!ledger.loading, [
    ...(situation === 'stale' ? [circle.id] : []),
    ...(low ? [low.memberId] : []),
  ]);
  // The wait applies to the ledger alone; the rooms are awaited in full. If the ledger takes 9
  // seconds and the rooms 1, the pull ends after 6. Losing the race doesn't stop the ledger's
  // read, whose result can still arrive later.
  const refresh = async () => {
    const shown = Promise.race([ledger.refresh(), new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
    await Promise.all([shown, refreshRooms()]);
  };
  // Blocks that don't apply are passed as `false` and leave no gap to handle here. `isFixing` is
  // set once and not reset, so the note about missing updates stays away for as long as this
  // component is mounted. The header photo goes while the user is paused or the sky is stale, and
  // the title over the people says "Last updates" unless the situation is fresh.
  return (
    <HomeView
      picker={<Picker circle={circle} sky={sky} />}
      onSearch={opens({ pathname: '/chat-search/[id]', params: { id: circle.id } })}
      menu={menuOf(circle)}
      photo={isPaused || sky.isStale ? null : photo}
      onRefresh={refresh}
      bottom={useTabBarClearance() + 16}
      notes={[
        isOffline && <OfflineBanner key="offline" onRetry={() => void refresh()} />,
        <UpdateNote key="update" />,
        situation === 'stale' && newest && !isFixing && !isLate(circle.id) && (
          <NoUpdatesNote
            key="stale"
            since={newest}
            now={now}
            onRefresh={() => void ledger.refresh()}
            onFix={() => setFixing(true)}
          />
        ),
        prefs.battery && low && !isLate(low.memberId) && (
          <LowBatteryNote key="low" member={low} roomId={circle.id} now={now} />
        ),
        requests > 0 && <ConnectionNote key="requests" count={requests} />,
      ]}
      hero={!isChatFirst && hero}
      top={isChatFirst && <HomeChats />}
      moments={
        prefs.moments && (
          <HomeMoments
            circle={circle}
            empty={{ title: 'No moments today', sub: `Be the first in ${circle.name} to share.` }}
          />
        )
      }
      sharing={<MySharing home="sky" situation={situation} me={me} mine={sky.mine} />}
      after={
        <>
          {isChatFirst && hero}
          {isPaused && <PauseEnds home="sky" />}
        </>
      }
      peopleTitle={isPaused ? undefined : situation === 'fresh' ? 'In this circle' : 'Last updates'}
      people={
        !isPaused && (
          <Members
            circle={circle}
            me={me}
            sky={sky}
            ledger={ledger}
            connections={connections}
            isOffline={isOffline}
            prefs={prefs}
          />
        )
      }
    />
  );
}

/**
 * Shows the first three of the others, in the order in which the sky has them. Whoever is paused
 * at the sky's `now` loses their tone here, so the pill doesn't show a feeling that they have
 * paused.
 */
function Picker({ circle, sky: { others, now } }: { circle: Room; sky: Sky }) {
  const { rooms, select } = useRooms();
  return (
    <CirclePill
      circles={rooms}
      active={circle}
      people={others.slice(0, 3).map(({ memberId, displayName, tone, darkUntil }) => ({
        id: memberId,
        letter: displayName,
        tone: isDarkAt(darkUntil, now) ? 'neutral' : tone,
      }))}
      onSelect={select}
      onStart={opens('/new/name')}
      onJoin={opens('/join')}
    />
  );
}

/**
 * `isReading` stands for a first read without entries, not for every refresh. `exact` and `lights`
 * are the user's preferences, handed down so that the hero needn't read them itself.
 */
type CircleHeroProps = { circle: Room; sky: Sky; me: Me; isReading: boolean; exact: boolean; lights: boolean };

/**
 * Turns the people who share into the hero's figures and its caption. Both get their distances
 * from the same `sharing` list and the same `exact`, so a label and the caption are equally
 * precise.
 */
function CircleHero({ circle, sky, me, isReading, exact, lights }: CircleHeroProps) {
  const { situation, sharing, newest, now } = sky;
  // Old updates don't make the hero still; a pause or a lost connection does.
  const isStill = situation === 'paused' || situation === 'offline';
  const distances = sharing.map(({ distance }) => distance);
  const caption = circleCaption(situation, { name: circle.name, distances, exact, newest }, now);
  // The ids are member ids, so opening a person needs the room beside them. `opens` gives back a
  // handler, which is why it is called at once with the id that was pressed.
  return (
    <HeroBlock
      people={sharing.map(({ memberId, userId, displayName, tone, distance }) => ({
        id: memberId,
        userId,
        name: displayName,
        tone,
        label: heroLabel(displayName, distance && sayDistance(distance, exact), isStill),
      }))}
      reading={isReading}
      me={me}
      still={isStill}
      lights={lights}
      onMe={opens('/glow')}
      onPerson={(id) => opens({ pathname: '/person/[id]', params: { id, room: circle.id } })()}
      caption={isReading ? { ...caption, sub: caption.sub ?? ' ' } : caption} // keeps the line's place
    />
  );
}

/**
 * Builds the entries anew for each circle, since most of the targets carry its id.
 */
function menuOf({ id, kind }: Room): HomeMenuEntry[] {
  // Made ahead of the list because it is offered in circles of friends and of family alone; in
  // other kinds the entry is left out, not disabled.
  const watch: HomeMenuEntry = {
    key: 'watch',
    title: 'Watch together',
    icon: IconPlay,
    onPress: opens(`/watch/${id}`),
  };
  // Each screen takes the room under its own name: `room` for the map, `id` for the circle's info,
  // and a part of the path for the chat. The screens for who sees what, pausing and adding get no
  // room, as they aren't opened for this circle in particular.
  return [
    {
      key: 'distance',
      title: 'How far, roughly',
      icon: IconMap,
      onPress: opens({ pathname: '/map', params: { room: id } }),
    },
    { key: 'hello', title: 'Say hello in the circle chat', icon: IconBubble, onPress: opens(`/thread/${id}`) },
    ...(kind === 'friends' || kind === 'family' ? [watch] : []),
    { key: 'who', title: 'Who sees what', icon: IconEye, onPress: opens('/beacon') },
    { key: 'pause', title: 'Pause sharing', icon: IconMoon, onPress: opens('/dark') },
    { key: 'add', title: 'Add someone', icon: IconPlus, onPress: opens('/people') },
    {
      key: 'info',
      title: 'Circle info',
      icon: IconGear,
      onPress: opens({ pathname: '/chat-info/[id]', params: { id } }),
    },
  ];
}
