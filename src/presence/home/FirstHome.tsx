/*
 * Sorts the user's connections into people, requests sent and requests received, and gives each
 * group its own part of the home tab. There is no circle to read from, so the user's own state
 * comes from the direct room with the first person, while each person's card reads the ledger of
 * its own room. The layout preference moves the hero and the chats, and a pause hides the people
 * but not the requests that are waiting.
 */
import { View } from 'react-native';
import { useOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import type { Connection } from '@/rooms/people/connection';
import { withdrawConnection } from '@/rooms/people/connections';
import { HomeMoments } from '@/moments/HomeMoments';
import { useLedger } from '@/rooms/ledger/useLedger';
import { useRooms } from '@/rooms/RoomsContext';
import { UpdateNote } from '@/settings/device/updates/UpdateNote';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconEye, IconKey, IconMoon, IconPlus } from '@/ui/dev2/icons';
import { useTabBarClearance } from '@/ui/dev2/tabBar/clearance';
import { useNear } from '@/ui/useNear';
import { useLight } from '../LightContext';
import { firstCaption, type Situation } from './captions';
import { DirectPerson } from './DirectPerson';
import { AddSomeone } from './kit/AddSomeone';
import { FourTiles } from './kit/FourTiles';
import { HeroBlock } from './kit/HeroBlock';
import { HomeChats } from './kit/HomeChats';
import type { HomeMenuEntry } from './kit/HomeMenu';
import { useHomePrefs } from './kit/homePrefs';
import { HomeSection } from './kit/HomeSection';
import { HomeView } from './kit/HomeView';
import { OfflineBanner } from './kit/OfflineBanner';
import { opens } from './kit/opens';
import { PeopleStack } from './kit/PeopleStack';
import { PromoCard } from './kit/PromoCard';
import { RowsCard } from './kit/RowsCard';
import { useHeaderPhoto } from './kit/useHeaderPhoto';
import { WaitingRow } from './kit/WaitingRow';
import { MySharing, PauseEnds } from './MySharing';
import { nearHome } from './nearHome';
import { ConnectionNote } from './notes';
import { useHomeTime } from './useHomeTime';
import { type Me, useMyFace } from './useMyFace';

/**
 * Nothing in it depends on a circle or on state, so one list serves every render.
 */
const MENU: HomeMenuEntry[] = [
  { key: 'start', title: 'Start a circle', icon: IconPlus, onPress: opens('/new/name') },
  { key: 'join', title: 'Join a circle with a code', icon: IconKey, onPress: opens('/join') },
  { key: 'add', title: 'Add someone', icon: IconPlus, onPress: opens('/people') },
  { key: 'who', title: 'Who sees what', icon: IconEye, onPress: opens('/beacon') },
  { key: 'pause', title: 'Pause sharing', icon: IconMoon, onPress: opens('/dark') },
];

/**
 * A connection that is sure to have a room, so that the code below can open chats and ledgers
 * without checking again.
 */
type Person = Connection & { roomId: string };

/**
 * Both conditions are needed: the status says that the two are connected, the room gives them a
 * place to open. An accepted connection without a room is left out of the people, and being no
 * longer pending it isn't among the requests either.
 */
const isPerson = (connection: Connection): connection is Person =>
  connection.status === 'accepted' && connection.roomId !== null;

/** The home tab of somebody without a circle: the people whom they are connected with, and ways to more of them. */
export function FirstHome() {
  const { connections, refresh } = useRooms();
  useNear(nearHome);
  const people = connections.filter(isPerson);
  const pending = connections.filter(({ status }) => status === 'pending');
  // Requests are split by who asked. `waiting` is a part of `pending`, so the difference is what
  // came in: of 3 pending with 2 sent by the user, 1 is a request to answer.
  const waiting = pending.filter(({ incoming }) => !incoming);
  const requests = pending.length - waiting.length;
  // The user has an entry in each direct room; the first person's is taken for `mine`. With no
  // people the id is undefined, and the face has to do without an entry if none is found.
  const ledger = useLedger(people[0]?.roomId);
  const now = useHomeTime(ledger);
  const mine = ledger.entries.find(({ isSelf }) => isSelf);
  const me = useMyFace(mine);
  const photo = useHeaderPhoto();
  const { darkUntil } = useLight();
  const isOffline = useOnline() === false;
  // The end of the pause is compared with `now` and not just checked for being set, so a pause
  // that has run out no longer counts.
  const isPaused = darkUntil !== null && darkUntil.getTime() > now;
  // A pause wins over a lost connection, so somebody who is both sees the words for the pause; the
  // offline banner is decided apart from this and shows in either case.
  const situation: Situation = isPaused ? 'paused' : isOffline ? 'offline' : 'fresh';
  const [{ layout, map, lights, moments }] = useHomePrefs();
  const isChatFirst = layout === 'chat';
  // The figures carry the ids of connections, not of rooms, so a press first looks up the person
  // and then opens the thread of their room. As in a circle, the hero is made once and placed by
  // the layout.
  const hero = map && (
    <HeroBlock
      people={people.map((person) => ({ ...person, label: person.name }))}
      me={me}
      still={situation !== 'fresh'}
      lights={lights}
      onMe={opens('/glow')}
      onPerson={(id) => opens(`/thread/${people.find((person) => person.id === id)?.roomId}`)()}
      caption={firstCaption(
        situation,
        people.map(({ name }) => name),
        waiting.length,
      )}
    />
  );
  // Search needs a room and takes the first person's, so it isn't offered while there are no
  // people. A pull refreshes the rooms and connections, not the ledgers of the cards. Without
  // people, the invitation to add someone takes the place of the list; with people, the ways to a
  // circle follow at the end. Both of these are left out when chats come first.
  return (
    <HomeView
      picker={
        <DText s="title.circle" accessibilityRole="header" numberOfLines={1}>
          {isChatFirst ? 'Velmora' : 'Home'}
        </DText>
      }
      onSearch={people[0] && opens({ pathname: '/chat-search/[id]', params: { id: people[0].roomId } })}
      menu={MENU}
      photo={isPaused ? null : photo}
      onRefresh={refresh}
      bottom={useTabBarClearance() + 16}
      notes={[
        isOffline && <OfflineBanner key="offline" onRetry={() => void refresh()} />,
        <UpdateNote key="update" />,
        requests > 0 && <ConnectionNote key="requests" count={requests} />,
      ]}
      hero={!isChatFirst && hero}
      top={isChatFirst && <HomeChats />}
      moments={
        moments && (
          <HomeMoments
            circle={null}
            empty={{ title: 'Share your first moment', sub: 'Moments from your people show up here.' }}
          />
        )
      }
      sharing={<MySharing home="home.first" situation={situation} me={me} mine={mine} />}
      after={
        <>
          {isChatFirst && hero}
          {isPaused && <PauseEnds home="home.first" />}
          {!isChatFirst && people.length === 0 && <AddSomeone />}
        </>
      }
      peopleTitle={isPaused || people.length === 0 ? undefined : 'Your people'}
      people={
        !isPaused &&
        people.length > 0 &&
        people.map((person) => <DirectPerson key={person.id} person={person} dim={isOffline} />)
      }
      tail={
        <>
          {waiting.length > 0 && <Waiting people={waiting} />}
          {!isChatFirst && people.length > 0 && <More me={me} people={people} />}
        </>
      }
    />
  );
}

/** Whom the user has asked to connect. */
function Waiting({ people }: { people: readonly Connection[] }) {
  // Taken from the context here, so the list that the rows come from is the one that is read again
  // after a cancellation.
  const { refresh } = useRooms();
  // The order matters: a refresh before the withdrawal is done could bring the request back as
  // still pending. If the withdrawal fails, the refresh is skipped, the row stays and the error
  // goes to the handler at the call.
  async function cancel(id: string) {
    await withdrawConnection(id);
    await refresh();
  }
  // Each row cancels by the connection's id, not by the user's. The press doesn't wait for the
  // result, so the failure is caught here.
  return (
    <HomeSection title="Waiting to join">
      <RowsCard inset={68}>
        {people.map(({ id, userId, name, tone }) => (
          <WaitingRow
            key={id}
            userId={userId}
            name={name}
            tone={tone}
            onCancel={() => void cancel(id).catch(reported('home.first.cancel'))}
          />
        ))}
      </RowsCard>
    </HomeSection>
  );
}

/** Ways from the first people to more, and to a circle. */
function More({ me, people }: { me: Me; people: readonly Person[] }) {
  // Used for the name in the title when there is one person. The caller shows this block for a
  // list that isn't empty, so `first` is there.
  const [first] = people;
  // One person is called by name, more are counted: with three the title ends in "these 3".
  const isOne = people.length === 1;
  // The user ids travel as one text with commas between them, since they are handed over as a
  // single route parameter: `a` and `b` become `a,b`. They are user ids because the new circle is
  // for people, whereas a connection's id names the tie between two of them.
  return (
    <View style={{ gap: space.g12 }}>
      <FourTiles />
      <PromoCard
        lead={<PeopleStack me={me} people={people} />}
        title={`Start a circle with ${isOne ? first?.name : `these ${people.length}`}`}
        sub={isOne ? 'Name it, then add more people' : 'Name it and everyone gets an invite'}
        icon={IconPlus}
        onPress={opens({ pathname: '/new/name', params: { with: people.map(({ userId }) => userId).join() } })}
      />
    </View>
  );
}
