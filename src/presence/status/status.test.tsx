/*
 * Uses the presence sheets as a person would, in a browser and on real routes, and checks what
 * they say, what they send and where they lead. Most tests open a sheet by its address from a
 * plain screen; those about links start on the sheet itself, with nothing beneath. Feelings and
 * pauses end in the mocks of the shared light object, while check-ins are watched at fetch. What a
 * test has mounted or spied on is undone after it.
 */
import type {} from '@vitest/browser-playwright';
import { type Href, router, Stack, usePathname } from 'expo-router';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { standStill } from '@/testing/motion';
import { showRoutes } from '@/testing/stage';
import { BackTarget } from '@/ui/back';
import { type FakeMember, fakeRoom, HomeStage } from '../home/home.fake';
import { LightContext, type LightContextValue } from '../LightContext';
import { CheckInSheet } from './CheckInSheet';
import { DarkSheet } from './DarkSheet';
import { FeelingSheet } from './FeelingSheet';

/**
 * The first of May, as months count from 0. It is made of local parts, so the clock times that the
 * tests expect hold in every time zone.
 */
const NOW = new Date(2026, 4, 1, 14, 5);
const family = fakeRoom(1, 'Family');
const walkers = fakeRoom(2, 'Walkers', 'friends');
const couple = fakeRoom(3, 'Us', 'couple');
/**
 * The order counts, since memberOf makes the id from the position: Ada's ends in 901, Noor's in
 * 902, Tomás's in 903 and Sam's in 904.
 */
const people: FakeMember[] = [
  { name: 'Ada', tone: 'sage' },
  { name: 'Noor', tone: 'sand' },
  { name: 'Tomás', tone: 'rose' },
  { name: 'Sam', tone: 'ink', paused: 95 },
];
/** The memberships that the fake backend gives them. */
const memberOf = (name: string) =>
  `00000000-0000-4000-8000-${String(901 + people.findIndex((each) => each.name === name)).padStart(12, '0')}`;

/**
 * Holds just what these tests need of the context, hence the cast where it is provided. The bare
 * mocks answer undefined, which the sheets take for success.
 */
const light = {
  now: () => NOW,
  setFeeling: vi.fn<LightContextValue['setFeeling']>(),
  goDark: vi.fn<LightContextValue['goDark']>(),
};

/**
 * Does nothing until a test has mounted its routes, so the cleanup also works after one that
 * failed before that.
 */
let release = () => {};
afterEach(() => {
  // The routes go before the spies do, so that no sheet still on show reaches what a spy had
  // covered.
  release();
  vi.restoreAllMocks();
});

standStill();

/**
 * The layout wraps every route in the same rooms and people. LightContext is the innermost
 * provider, so the sheets read the mocks and not a value from further out. Paths without a route
 * of their own end in Elsewhere.
 */
function start(Start: () => ReactNode) {
  release = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <HomeStage rooms={[family, walkers, couple]} members={{ [family.id]: people }}>
          <LightContext value={light as unknown as LightContextValue}>
            <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
          </LightContext>
        </HomeStage>
      </ThemeProvider>
    ),
    './index.tsx': Start,
    './glow.tsx': FeelingSheet,
    './dark.tsx': DarkSheet,
    './flare.tsx': CheckInSheet,
    './[...elsewhere].tsx': Elsewhere,
  });
}

/**
 * Writes out its path, so a test can tell where a sheet has led without the real screen.
 */
function Elsewhere() {
  return <Text>At {usePathname()}</Text>;
}

/** From another screen, which a closed sheet shows again. */
async function open(sheet: Href) {
  start(() => <Text>Beneath</Text>);
  // The first screen has to stand before the push; it is also what a closing sheet goes back to.
  await expect.element(page.getByText('Beneath')).toBeVisible();
  router.push(sheet);
}

const words = (text: string | RegExp) => page.getByText(text);
const button = (name: string | RegExp) => page.getByRole('button', { name });
/**
 * Polls, because a sheet closes only after its work has ended. The screen beneath has no heading,
 * so none left means that the sheet is gone.
 */
const isClosed = () => expect.poll(() => page.getByRole('heading').elements()).toEqual([]);

it('shares how somebody is until the end that it names', async () => {
  await open('/glow');
  await expect.element(words('Your circles see it until midnight.')).toBeVisible();
  await expect.element(words('Shared with Family, Walkers and Us')).toBeVisible();
  await page.getByRole('tab', { name: 'Tomorrow' }).click();
  await expect.element(words('Your circles see it until midnight tomorrow.')).toBeVisible();
  await page.getByRole('tab', { name: '2 hours' }).click();
  await expect.element(words('Your circles see it until 16:05.')).toBeVisible();
  await page.getByRole('radio', { name: 'excited' }).click();
  // Fails once only: the first press leaves the sheet open with a sentence, and the second one
  // goes through with the same choices.
  light.setFeeling.mockRejectedValueOnce(new Error('dark_writes_nothing'));
  await button('Set feeling').click();
  await expect.element(words("You're paused, so nothing is being saved. Start sharing again first.")).toBeVisible();
  await button('Set feeling').click();
  await isClosed();
  // The radio reads "excited", but the value sent is "buzzing". Two hours after 14:05 is 16:05.
  expect(light.setFeeling).toHaveBeenLastCalledWith('buzzing', null, new Date(2026, 4, 1, 16, 5));
});

it('pauses for as long as it was asked to, and says when it did not', async () => {
  // The address asks for both the rest of the day and 24 hours; the day is expected to win.
  await open('/dark?for=today&hours=24');
  await expect.element(page.getByRole('tab', { name: 'Rest of today' })).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('tab', { name: '24 hours' }).click();
  await expect.element(page.getByLabelText('Paused until 14:05 tomorrow')).toBeVisible();
  await page.getByRole('switch', { name: 'Still get check-ins' }).click();
  light.goDark.mockRejectedValueOnce(new Error('Failed to fetch'));
  await button('Pause until 14:05 tomorrow').click();
  await expect
    .element(words("You're still sharing. You're offline. Check your connection and try again."))
    .toBeVisible();
  await button('Pause until 14:05 tomorrow').click();
  await isClosed();
  // 24 hours from 14:05 on the first is 14:05 on the second. The false comes from the switch,
  // which was on until it was pressed.
  expect(light.goDark).toHaveBeenLastCalledWith(new Date(2026, 4, 2, 14, 5), false);
});

it.each([
  ['pause', DarkSheet, 'Keep sharing'],
  ['feeling', FeelingSheet, 'Set feeling'],
  ['check-in', CheckInSheet, 'Close'],
])('leaves a %s that a link has opened by the way out that it is given', async (_, Sheet, way) => {
  start(() => (
    <BackTarget value={() => router.replace('/sky')}>
      <Sheet />
    </BackTarget>
  ));
  // A name also matches as part of a longer one, and a click needs a single match, so the last is
  // taken.
  await button(way).last().click();
  await expect.element(words('At /sky')).toBeVisible();
});

it('sends a check-in to several people, and keeps those whom it did not reach', async () => {
  await open({ pathname: '/flare', params: { room: family.id, to: memberOf('Noor') } });
  // Kept from before the spy. Calling globalThis.fetch within the mock would call the mock again,
  // without end.
  const { fetch } = globalThis;
  const sent: string[] = [];
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    if (!String(to).endsWith('/send_flare')) return fetch(to, init);
    const { p_to_member: member } = JSON.parse(String(init?.body));
    // Noted before the answer is chosen, so refused check-ins are in the list too.
    sent.push(member);
    if (member !== memberOf('Tomás')) return Response.json('flare');
    // P0001 is the code Postgres gives to an exception raised by a function.
    return Response.json({ code: 'P0001', message: 'flare_budget_exhausted' }, { status: 400 });
  });
  await expect.element(page.getByRole('checkbox', { name: 'Noor' })).toBeChecked();
  await expect.element(page.getByRole('checkbox', { name: 'Sam, paused' })).toBeDisabled();
  await expect.element(button('Pick a check-in and who it goes to')).toBeDisabled();
  await page.getByRole('radio', { name: /^Home safe/ }).click();
  await expect.element(button('Send to Noor')).toBeEnabled();
  await page.getByRole('checkbox', { name: 'Tomás' }).click();
  await page.getByRole('checkbox', { name: 'Ada' }).click();
  await button('Send to 3 people').click();
  await expect
    .element(words("Tomás hasn't answered your last 2 check-ins. You can send another once they answer."))
    .toBeVisible();
  // Noor was picked first, then Tomás, then Ada, but they are sent in the order of the room.
  expect(sent).toEqual(['Ada', 'Noor', 'Tomás'].map(memberOf));
  // Only the one who wasn't reached is still picked, so another press doesn't send to the others
  // twice.
  await expect.element(button('Send to Tomás')).toBeEnabled();

  // Going to another circle and back drops both the picks and the sentence about Tomás.
  await button('Change').click();
  await page.getByRole('radio', { name: 'Walkers' }).click();
  await expect.element(words('Nobody else is in this circle yet.')).toBeVisible();
  await button('Change').click();
  await page.getByRole('radio', { name: 'Family' }).click();
  await expect.element(page.getByRole('checkbox', { name: 'Tomás' })).not.toBeChecked();
  expect(page.getByText("hasn't answered").elements()).toEqual([]);
});

it('lets a person go who pauses after being picked, but not come back', async () => {
  // The address picks Sam although he is paused, as if the pause had begun after the pick.
  await open({ pathname: '/flare', params: { room: family.id, to: memberOf('Sam') } });
  const sam = page.getByRole('checkbox', { name: 'Sam, paused' });
  await expect.element(sam).toBeChecked();
  await sam.click();
  await expect.element(sam).not.toBeChecked();
  await expect.element(sam).toBeDisabled();
});

it('goes by the backend, not by a phone whose clock is two hours late, for who has paused', async () => {
  // Here light.now gives the backend's time, two hours ahead of the phone's own Date.now. By it
  // Sam's pause is over.
  vi.spyOn(light, 'now').mockImplementation(() => new Date(Date.now() + 7_200_000));
  await open({ pathname: '/flare', params: { room: family.id } });
  // Without exact, "Sam" would also match "Sam, paused" and the test would prove nothing.
  await expect.element(page.getByRole('checkbox', { name: 'Sam', exact: true })).toBeEnabled();
});

it('takes the room of strangers for none, and asks nothing about it', async () => {
  const stranger = fakeRoom(9, 'Strangers').id;
  // Without an implementation the spy lets each call through and only records it. It is set before
  // the sheet opens, so the first requests are caught as well.
  const asked = vi.spyOn(globalThis, 'fetch');
  await open({ pathname: '/flare', params: { room: stranger, to: 'nobody' } });
  await expect.element(page.getByRole('checkbox', { name: 'Noor' })).not.toBeChecked();
  await expect.element(words('To · Family')).toBeVisible();
  expect(JSON.stringify(asked.mock.calls)).not.toContain(stranger);
});

it('leaves the check-ins of a couple to their own room', async () => {
  await open({ pathname: '/flare', params: { room: couple.id } });
  await expect.element(words('At /couples')).toBeVisible();
});
