/*
 * Runs the home tab in a browser on a staged backend and checks what the user sees and where a
 * press leads. Tests open the tab through one helper, which keeps the function that takes it down
 * again for the hook after each test. Where a press leads is read from the words "At" and a path
 * on the page. The empty type import brings in type declarations and no code.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Connection } from '@/rooms/people/connection';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { type FakeMember, fakeRoom, HomeStage } from './home.fake';
import { HomeTab } from './HomeTab';

/**
 * The number is odd, so the fake makes the user an admin here. Without that, the invitation below
 * would not be offered.
 */
const circle = fakeRoom(1, 'Family');
/**
 * Not among the rooms of any test. Only its id is used, as the room of the connection.
 */
const chat = fakeRoom(2, 'Noor', 'direct');
/**
 * The tests expect 2600 metres to read as 3 km. No age is given, so the fake takes 4 minutes,
 * hence "4m ago" below.
 */
const noor: FakeMember = { name: 'Noor', tone: 'sand', place: 'Graça', metres: 2600, battery: 9 };
const withNoor = { rooms: [circle], members: { [circle.id]: [noor] } };
/**
 * Belongs to the one member of withNoor: the fake gives user ids from 800 up, the user comes
 * first, and so Noor is 801. Cards find their connection by this id, so with another number there
 * would be no call button.
 */
const connection = (fields: Partial<Connection>): Connection => ({
  id: 'connection',
  userId: '00000000-0000-4000-8000-000000000801',
  name: 'Noor',
  tone: 'sand',
  status: 'accepted',
  incoming: false,
  roomId: chat.id,
  memberId: null,
  ...fields,
});

/**
 * Does nothing at first, so the hook can call it even if a test fails before it has opened the
 * tab.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

/**
 * To be called once in a test, since a second call would overwrite the function that takes down
 * the first stage.
 */
function open(home: Omit<Parameters<typeof HomeStage>[0], 'children'>) {
  release = show(
    <HomeStage {...home}>
      <HomeTab />
    </HomeStage>,
  );
}

const text = (words: string) => page.getByText(words);
/**
 * A string matches a part of the name, whatever its case. A pattern can pin the start, as the test
 * of the ending pause does.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name });

// With failed set, the tab stays on its loading view and does not go on to the home without a
// circle. The absence is checked last, when the error already shows that the view has settled.
it('offers to try again, and no new circle, when the rooms could not be read', async () => {
  open({ failed: true });
  await expect.element(text("We couldn't load your circles.")).toBeVisible();
  await expect.element(button('Try again')).toBeEnabled();
  expect(page.getByText('Add someone').elements()).toEqual([]);
});

it('shows how the people of the circle are, and warns of a battery that runs out', async () => {
  open(withNoor);
  await expect.element(text('Closest is 3 km away')).toBeVisible();
  await expect.element(button('Noor, In Graça, 3 km, 9% battery, 4m ago')).toBeVisible();
  await expect.element(text("Noor's battery is low")).toBeVisible();
});

// The offer needs an admin and a finished read of this circle with nobody else in it.
it('leads from a circle of one to its code', async () => {
  open({ rooms: [circle], members: { [circle.id]: [] } });
  await button('Invite someone. With a code for Family').click();
  await expect.element(text('At /invite')).toBeVisible();
});

it('hides the others while the user has paused', async () => {
  open({ ...withNoor, paused: 45 });
  await expect.element(text('Distances hidden')).toBeVisible();
  await expect.element(button('Start sharing again')).toBeVisible();
  await expect.element(button('Noor')).toBeVisible(); // in the hero, without a distance
  expect(page.getByText(/In this circle|Graça, 3 km/).elements()).toEqual([]);
});

// 0.02 minutes are 1.2 seconds. Until then the fake's row holds no place or distance, so a name
// that goes on with "In Graça" can only come from a later read.
it('shows what somebody shares again as soon as their pause is over', async () => {
  open({ rooms: [circle], members: { [circle.id]: [{ ...noor, paused: 0.02 }] } });
  const shared = button(/^Noor, In Graça/);
  await expect.element(shared, { timeout: 20_000 }).toBeVisible(); // long before the next regular read
});

// The card calls in the room of the connection, so the path ends in the id of that chat and not of
// the circle.
it('opens the chat when a call does not come about', async () => {
  open({ ...withNoor, connections: [connection({})] });
  await button('Call Noor').click();
  await expect.element(text(`At /thread/${chat.id}`)).toBeVisible();
});

// The first entry of each row fills %s in the title. In a circle of two its own chat reaches Noor
// alone and is opened; with Sam there, others would read it, so Noor's page opens. Its id is 900
// plus 1, Noor's place after the user. Neither row has a connection, so there is no call button.
it.each([
  ['the chat of a circle of two', [noor], `/thread/${circle.id}`],
  [
    'their page, not a chat that others read',
    [noor, { ...noor, name: 'Sam' }],
    '/person/00000000-0000-4000-8000-000000000901',
  ],
])('opens for a message to somebody without a chat of their own %s, and calls nobody', async (_, others, path) => {
  open({ rooms: [circle], members: { [circle.id]: others } });
  await button('Message Noor').click();
  await expect.element(text(`At ${path}`)).toBeVisible();
  expect(button('Call Noor').elements()).toEqual([]);
});

// The spy is set once the stage is up, so it wraps the faked fetch and requests still get their
// answers. What is compared is the part of each address after /rpc/.
it('takes back a request without touching a connection that it has become', async () => {
  open({ connections: [connection({ status: 'pending', roomId: null })] });
  await expect.element(button('Cancel the request to Noor')).toBeVisible();
  const request = vi.spyOn(globalThis, 'fetch');
  const asked = () => request.mock.calls.map(([to]) => String(to).split('/rpc/')[1]);
  await button('Cancel the request to Noor').click();
  await vi.waitFor(() => expect(asked()).toContain('withdraw_connection'));
  expect(asked()).not.toContain('remove_connection');
});

// The code is passed as a function, so the fake reads the variable at each request. The new code
// can only appear if the tab asks again after coming back.
it('gives out the code that holds, also when the user has changed theirs on another screen', async () => {
  let code = 'OLDCODE7';
  open({ code: () => code });
  await expect.element(text(code)).toBeVisible();
  router.navigate('/people');
  await expect.element(text('At /people')).toBeVisible();
  code = 'NEWCODE7';
  router.back();
  await expect.element(text(code)).toBeVisible();
});

it('begins with the chats for who wants that', async () => {
  open({ ...withNoor, prefs: { layout: 'chat', map: false } });
  await expect.element(button("Family, You're the admin")).toBeVisible();
  expect(page.getByText('Closest is 3 km away').elements()).toEqual([]);
});
