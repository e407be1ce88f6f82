/*
 * Sets up the home tab and its layout screen in many states, each an exported component that can
 * be rendered by itself. They differ in the facts they hand to the stage, which answers for the
 * backend. One set has rooms with members, another has no rooms and gives connections or nothing.
 * The one with a photo differs: it writes an image first and draws the tab only once the theme
 * knows of it.
 */
import { useEffect } from 'react';
import type { Connection } from '@/rooms/people/connection';
import { toUnreadRow } from '@/backend/models/unread';
import { useTheme } from '@/design/theme/ThemeContext';
import { files } from '@/platform/files/files';
import { type FakeMember, fakeRoom, HomeStage } from './home.fake';
import { HomeLayoutScreen } from './HomeLayoutScreen';
import { HomeTab } from './HomeTab';

const circle = fakeRoom(1, 'Family');
const rooms = [circle, fakeRoom(2, 'The people who walk on Sunday mornings', 'friends')];

/**
 * The looks below take slices of this, so the order matters: Sam, who is paused, has index 3. The
 * others vary in what is missing and in range, from 0 metres to 12 km and from the default age of
 * 4 minutes to 62.
 */
const five: FakeMember[] = [
  { name: 'Tomás', tone: 'rose', metres: 0, glow: 'steady', activity: 'working', place: 'Alfama', battery: 64 },
  { name: 'Noor', tone: 'sand', metres: 2600, glow: 'buzzing', place: 'Graça', battery: 9, age: 62 },
  { name: 'Maximiliana Fernandes', tone: 'gold', metres: 12_000, activity: 'commuting', place: 'Praça do Comércio' },
  { name: 'Sam', tone: 'ink', paused: 95 },
  { name: 'Ada', tone: 'sage', metres: 800, glow: 'frayed', activity: 'gym', age: 30, battery: 17 },
];
/**
 * Members are given for the first room only. The second one is answered with the user alone.
 */
const of = (members: FakeMember[]) => ({ rooms, members: { [circle.id]: members } });
/**
 * The cast covers the columns that are left out.
 */
const news = toUnreadRow({
  room_id: circle.id,
  unread: 3,
  last_at: new Date().toISOString(),
  last_kind: 'text',
  last_body: 'Dinner at eight? I can bring the cake from the place on the corner.',
} as Parameters<typeof toUnreadRow>[0]);

/**
 * Nobody but the user. The room is an odd one, so they are its admin and get the invitation.
 */
export const Alone = () => <Home {...of([])} />;
export const One = () => <Home {...of(five.slice(0, 1))} />;
export const Three = () => <Home {...of(five.slice(0, 3))} />;
/**
 * Sam is taken out by name, which leaves four who all share.
 */
export const Four = () => <Home {...of(five.filter(({ name }) => name !== 'Sam'))} />;
export const Five = () => <Home {...of(five)} />;
/**
 * The slices leave out index 3 and a sharing Sam fills it, so the order stays and nobody is
 * paused.
 */
export const FiveSharing = () => (
  <Home {...of([...five.slice(0, 3), { name: 'Sam', tone: 'ink', metres: 5000 }, ...five.slice(4)])} />
);
/**
 * This pause is the user's own. Sam's, of 95 minutes, runs beside it.
 */
export const Paused = () => <Home {...of(five)} paused={45} />;
export const Offline = () => <Home {...of(five)} isOffline />;
/**
 * The spread comes first, so 200 minutes replace the ages of Noor and Ada too. Sam's row still
 * carries no time, because of the pause.
 */
export const Stale = () => <Home {...of(five.map((member) => ({ ...member, age: 200 })))} />;
export const ChatFirst = () => <Home {...of(five)} summaries={[news]} prefs={{ layout: 'chat' }} />;
export const ChatFirstAlone = () => <Home {...of([])} prefs={{ layout: 'chat' }} />;
export const ChatFirstPaused = () => <Home {...of(five)} paused={45} prefs={{ layout: 'chat' }} />;
export const RoomsFailed = () => <Home failed />;

/**
 * Someone who has not joined is pending and has no room. Otherwise the room's id comes from the
 * same number, so members can be given for it.
 */
const person = (n: number, name: string, tone: Connection['tone'], joined = true): Connection => ({
  id: `connection ${n}`,
  userId: `user ${n}`,
  name,
  tone,
  status: joined ? 'accepted' : 'pending',
  incoming: false,
  roomId: joined ? fakeRoom(n, name).id : null,
  memberId: null,
});
const tomas = person(11, 'Tomás', 'rose');
const noor = person(12, 'Noor', 'sand');
const waiting = person(13, 'Maximiliana Fernandes', 'gold', false);
/**
 * The spread turns a request by the user into one made to them.
 */
const asking = { ...person(14, 'Sam', 'ink', false), incoming: true };
/**
 * Keyed by the direct rooms. The fallback is there for the type alone, as both have joined and so
 * have a room.
 */
const known = {
  [tomas.roomId ?? '']: [{ name: 'Tomás', tone: 'rose', glow: 'steady', activity: 'working' }],
  [noor.roomId ?? '']: [{ name: 'Noor', tone: 'sand', glow: 'low' }],
} satisfies Record<string, FakeMember[]>;

export const First = () => <Home />;
export const FirstWaiting = () => <Home connections={[waiting, asking]} />;
export const FirstWithOne = () => <Home connections={[tomas]} members={known} />;
export const FirstWithTwo = () => <Home connections={[tomas, noor, waiting]} members={known} />;
export const FirstPaused = () => <Home connections={[tomas, noor, waiting]} members={known} paused={45} />;
export const FirstChats = () => <Home prefs={{ layout: 'chat' }} />;

/**
 * No preferences are given, so the screen opens with what the parser makes of an empty object.
 */
export const Layout = () => (
  <HomeStage>
    <HomeLayoutScreen />
  </HomeStage>
);

function Home(home: Omit<Parameters<typeof HomeStage>[0], 'children'>) {
  return (
    <HomeStage {...home}>
      <HomeTab />
    </HomeStage>
  );
}

/** With a photo over the tab: a sky with hills. */
export function WithPhoto() {
  const { headerPhoto, setHeaderPhoto } = useTheme();
  // The file is written before the theme hears of its address, or the theme would point at a file
  // that is not there yet. The empty list keeps this to the mount.
  useEffect(() => {
    const uri = `${files.documents}appearance/header-1.png`;
    void files.write(uri, paintHills()).then(() => setHeaderPhoto(uri));
  }, []);
  // Without a photo this gives the falsy value itself, so the tab does not appear before the
  // picture is set.
  return headerPhoto && <Home {...of(five)} />;
}

/**
 * Paints the sky over the full 400 by 200, then the far hills, then the near ones. Later shapes
 * cover earlier ones, so their order is the depth.
 */
function paintHills(): Uint8Array {
  const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 200 });
  const paint = canvas.getContext('2d');
  for (const [colour, shape] of [
    ['#e9a25f', 'M0 0H400V200H0z'],
    ['#8a4f7d', 'M0 90 120 40 260 110 400 60V200H0z'],
    ['#3c3a5e', 'M0 150 180 100 400 160V200H0z'],
  ] as const) {
    // A canvas may give no context. Nothing is painted then, and the file holds an empty picture.
    if (paint) paint.fillStyle = colour;
    paint?.fill(new Path2D(shape));
  }
  // The data URL carries a PNG in base64 after its comma. Decoding gives one character for each
  // byte, and its char code is that byte.
  return Uint8Array.from(atob(canvas.toDataURL().split(',')[1] ?? ''), (byte) => byte.charCodeAt(0));
}
