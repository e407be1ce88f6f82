/*
 * Tests the tab layout, the send menu and the screens for missing things together, with real
 * routing in a browser. The helper open builds the routes and goes to a path; a test then presses
 * things by role and label, and reads where it is from the line that Address prints. The rooms
 * store is made anew for each test and shared with Layout, so a test can fill it before or after
 * opening. The last tab outlives a test, so it is forgotten before the next.
 */
import type {} from '@vitest/browser-playwright';
import { Stack, router, useGlobalSearchParams, useNavigation, usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AuthContext, type AuthContextValue } from '@/account/AuthContext';
import { toUnreadRow } from '@/backend/models/unread';
import type { Room } from '@/rooms/room';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { keyboard } from '@/platform/keys/keyboard';
import { type Rooms, RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import { UnreadContext } from '@/rooms/UnreadContext';
import { createUnread } from '@/rooms/unread/unreadStore';
import { standStill } from '@/testing/motion';
import { showRoutes } from '@/testing/stage';
import { NoCircle, NotHere } from '@/ui/routeStates';
import { Send } from './SendSheet';
import { ShellLayout } from './ShellLayout';
import { couplesExitTab, forgetTab, lastTab } from '@/ui/dev2/tabBar/shellTabs';

/**
 * Has just these three fields, hence the cast. The id makes the name: "family" becomes "The
 * family", which the tests look for in labels.
 */
const room = (id: string, kind: Room['kind']) => ({ id, kind, name: `The ${id}` }) as Room;
let rooms: Rooms;
/**
 * Does nothing at first, so that afterEach can call it even if a test fails before its routes are
 * shown.
 */
let release = () => {};

standStill();

beforeEach(() => {
  rooms = createRooms();
  forgetTab();
  // Taken before the spy is set. Calling globalThis.fetch inside the mock would call the mock
  // again without end.
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    if (!String(to).endsWith('/rpc/constellation_people')) return fetch(to, init);
    const { p_constellation: of } = JSON.parse(String(init?.body));
    // The family has Noor and any other circle has Sam, so the letter N or S on the page tells
    // whose people were loaded.
    const people = ['Me', of === 'family' ? 'Noor' : 'Sam'];
    return Response.json(people.map((name) => ({ member_id: name, display_name: name, is_self: name === 'Me' })));
  });
});
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

function Layout() {
  const auth = { status: 'ready', session: null, profile: null } as unknown as AuthContextValue;
  // Built in the state's initializer, so that later renders keep the same store.
  const [unread] = useState(() => {
    // Each key serves as room id and as badge. Chats and groups give one row each, so Circles
    // speaks of 2 chats and not of 4 messages. The 150 of couples is read out in full but drawn as
    // "99+".
    const rows = Object.entries({ chats: 3, groups: 1, couples: 150 }).map(([badge, unread]) =>
      toUnreadRow({ room_id: badge, badge, unread } as Parameters<typeof toUnreadRow>[0]),
    );
    const held = createUnread();
    held.counts.set(new Map(rows.map((row) => [row.roomId, row])));
    return held;
  });
  const sheet = { presentation: 'transparentModal' } as const;
  return (
    <ThemeProvider>
      <AuthContext value={auth}>
        <RoomsContext value={rooms}>
          <UnreadContext value={unread}>
            <Address />
            <Stack screenOptions={{ headerShown: false, animation: 'none' }}>
              <Stack.Screen name="send" options={sheet} />
            </Stack>
          </UnreadContext>
        </RoomsContext>
      </AuthContext>
    </ThemeProvider>
  );
}

/**
 * Prints "At /flare for friends" when the address has a room, and "At /flare" when it has none.
 */
function Address() {
  const { room: to } = useGlobalSearchParams();
  return <Text>{`At ${usePathname()}${to === undefined ? '' : ` for ${String(to)}`}`}</Text>;
}

/** Counts how often its tab was pressed while it was in front. */
function Circles() {
  const navigation = useNavigation();
  const [presses, setPresses] = useState(0);
  // addListener returns its own removal, which the effect hands on as cleanup. The cast is there
  // because the general navigation type does not know tab events.
  useEffect(() => navigation.addListener('tabPress' as never, () => setPresses((n) => n + 1)), [navigation]);
  return <Text>{`Pressed ${presses} times`}</Text>;
}

const Blank = () => null;

/**
 * Waits for the index first and then replaces it, so the wanted path is the bottom of the stack
 * with nothing to go back to.
 */
async function open(path = '/sky') {
  const blank = [
    '(shell)/sky',
    '(shell)/us',
    '(shell)/you',
    '(shell)/shared',
    'flare',
    'spark/new',
    'join',
    'new/name',
  ];
  release = showRoutes({
    ...Object.fromEntries(blank.map((file) => [`./${file}.tsx`, Blank])),
    './_layout.tsx': Layout,
    './index.tsx': Blank,
    './(shell)/_layout.tsx': ShellLayout,
    './(shell)/signals.tsx': Circles,
    './send.tsx': Send,
    './gone.tsx': () => <NotHere title="Date" line="" />,
    './games.tsx': () => <NoCircle title="Games" />,
  });
  await isAt('/');
  router.replace(path);
  await isAt(path);
}

/**
 * The match is exact: "At /flare" does not pass for "At /flare for family", so it also proves that
 * no circle was sent.
 */
const isAt = (place: string) => expect.element(page.getByText(`At ${place}`, { exact: true })).toBeVisible();
/**
 * The menu lies over the tabs and has a bar of its own, so a name may be found twice. The last one
 * belongs to what is on top.
 */
const tab = (name: string | RegExp) => page.getByRole('tab', { name }).last();
const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
const openMenu = () => press(/^Send a check-in/);

// The first press of Circles opens the tab before its listener exists, so just the second is
// counted. That one adds no step either: a single back leads to Home.
it('leads to the tabs, says what is unread behind them, and tells a tab that it was pressed again', async () => {
  await open();
  await expect.element(tab('Home')).toHaveAttribute('aria-selected', 'true');
  await expect.element(tab('Couples, 150 unread messages')).toHaveTextContent('99+');
  await tab('Circles, 2 chats with unread messages').click();
  await isAt('/signals');
  await tab(/^Circles/).click();
  await expect.element(page.getByText('Pressed 1 times')).toBeVisible();
  await isAt('/signals');
  router.back();
  await isAt('/sky');
});

// The couples tab does not become the last tab: "you" stays noted while /us is in front. With
// nothing noted, the way out is "sky".
it('has no bar in the couples tab, which leaves for the tab before it', async () => {
  await open();
  await tab('You').click();
  await isAt('/you');
  await tab(/^Couples/).click();
  await isAt('/us');
  expect(page.getByRole('tab').query()).toBeNull();
  expect(couplesExitTab(lastTab())).toBe('you');
  forgetTab();
  expect(couplesExitTab(lastTab())).toBe('sky');
});

it('makes room for the keyboard', async () => {
  let tell: (isShown: boolean) => void = () => {};
  vi.spyOn(keyboard, 'follow').mockImplementation((listener) => {
    // Keeps the listener, so that the test itself can say when the keyboard comes and goes.
    tell = listener;
    return () => {};
  });
  await open();
  await expect.element(tab('Home')).toBeVisible();
  tell(true);
  await expect.element(page.getByRole('tablist')).not.toBeInTheDocument();
  tell(false);
  await expect.element(tab('Home')).toBeVisible();
});

it('closes the send menu by its centre and by the tab that it came from, and goes to another', async () => {
  await open();
  await tab('You').click();
  await isAt('/you');
  const centre = page.getByRole('button', { name: /^Send a check-in/ }).element();
  // Both clicks happen in one go, without waiting in between. Awaited clicks would let the menu
  // open after the first.
  if (centre instanceof HTMLElement) [1, 2].forEach(() => centre.click()); // a hurried finger opens one menu
  await isAt('/send');
  await expect.element(tab('You')).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('button', { name: 'Close' }).last().click();
  await isAt('/you');
  await openMenu();
  await isAt('/send');
  await tab('You').click();
  await isAt('/you');
  await openMenu();
  await isAt('/send');
  await tab('Home').click();
  await isAt('/sky');
});

// The menu must take its own step out of the history before the tab is opened. Then one Back from
// /you reaches /sky, and nothing is left behind that.
it("leaves the browser's Back its way when the send menu leads to another tab", async () => {
  history.pushState(null, ''); // one step too far would leave the tests
  await open();
  await openMenu();
  await isAt('/send');
  await tab('You').click();
  await isAt('/you');
  history.back();
  await isAt('/sky');
  expect(router.canGoBack()).toBe(false);
});

// The first text is the start of the button's label, the second the path it leads to. No rooms are
// set here, so the menu has no "To" row. One back reaches /you because the choice took the menu's
// place.
it.each([
  ['Check-in. Ask', '/flare'],
  ['Moment. A photo', '/spark/new'],
  ['Join a circle', '/join'],
  ['Start a circle', '/new/name'],
])('leads from "%s" to %s, and back to what was under the menu', async (choice, path) => {
  await open();
  await tab('You').click();
  await openMenu();
  await press(new RegExp(`^${choice}`));
  await isAt(path);
  expect(page.getByText(/^To /).query()).toBeNull();
  router.back();
  await isAt('/you');
});

it('sends a check-in to the circle that was selected, or to another', async () => {
  rooms.allRooms.set([room('couple', 'couple'), room('friends', 'friends'), room('family', 'family')]);
  rooms.select('family');
  await open();
  await openMenu();
  await expect.element(page.getByText('N', { exact: true })).toBeVisible(); // Noor, and not the user
  await press('To The family. Change');
  await page.getByRole('radio', { name: 'The friends' }).click();
  await expect.element(page.getByText('S', { exact: true })).toBeVisible();
  expect(page.getByRole('radio').query()).toBeNull();
  await press(/^Check-in/);
  await isAt('/flare for friends');
});

// The family is held as soon as the rooms arrive, being the one selected then. Selecting the
// friends afterwards does not change where the check-in goes.
it('finds the circle also when a link opened the menu before the rooms were there', async () => {
  await open('/send');
  await expect.element(page.getByRole('button', { name: /^Check-in/ })).toBeVisible();
  expect(page.getByText(/^To /).query()).toBeNull();
  rooms.allRooms.set([room('family', 'family'), room('friends', 'friends')]);
  await expect.element(page.getByRole('button', { name: 'To The family. Change' })).toBeVisible();
  rooms.select('friends');
  await press(/^Check-in/);
  await isAt('/flare for family');
});

// A couple is not offered as a circle: of these two rooms the family alone is left, and it is
// taken although the couple was selected.
it('offers nothing to change where there is one circle', async () => {
  rooms.allRooms.set([room('couple', 'couple'), room('family', 'family')]);
  rooms.select('couple');
  await open();
  await openMenu();
  await expect.element(page.getByLabelText('To The family', { exact: true })).toBeVisible();
  expect(page.getByText('Change').query()).toBeNull();
  await press(/^Check-in/);
  await isAt('/flare for family');
});

// Opened alone, /gone has nothing behind it, so Back leads to /sky. Later, back from /new/name
// skips /games, whose place was taken by the press.
it('leads home from what is not there, and back where there is a way', async () => {
  await open('/gone');
  expect(page.getByText("We can't find this.").query()).toBeNull();
  await press('Back');
  await isAt('/sky');
  router.push('/games');
  await press('Start a circle');
  await isAt('/new/name');
  router.back();
  await isAt('/sky');
});
