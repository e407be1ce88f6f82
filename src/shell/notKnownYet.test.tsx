/*
 * Draws screens over a backend that is silent, failing or empty, and checks that none says
 * something is missing before that is known. The table test draws a screen in all three states and
 * expects its claim in the last one alone. Two more tests do the like for a room looked up by id
 * and for a GIF search that gets no answer. What a test has drawn is taken down through the shared
 * release, which the hook calls afterwards.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { InvitationsPage } from '@/circles/joining/InvitationsPage';
import { CirclesPage } from '@/circles/manage/CirclesPage';
import { MembersPage } from '@/circles/manage/MembersPage';
import { Opened } from '@/circles/opened.fake';
import { ConnectionsPage } from '@/circles/people/ConnectionsPage';
import { CirclesTab } from '@/conversation/list/CirclesTab';
import { ChatsStage } from '@/conversation/list/list.fake';
import { useKnownRoom } from '@/conversation/thread/state/useKnownRoom';
import { CoupleProvider } from '@/couples/room/CoupleProvider';
import { RevealScreen } from '@/couples/rounds/RevealScreen';
import { MediaScreen } from '@/details/media/MediaScreen';
import { StarredList } from '@/details/media/StarredScreen';
import { GiphyTab } from '@/expressions/pictures/GiphyTab';
import { fakeWorld } from '@/expressions/pictures/pictures.fake';
import { GroupGames } from '@/games/sessions/hub/GroupGames';
import { BatteryScreen } from '@/presence/BatteryScreen';
import { HomeChats } from '@/presence/home/kit/HomeChats';
import { circleOf, idOf } from '@/testing/signedIn';
import { RoomsContext } from '@/rooms/RoomsContext';
import { createRooms } from '@/rooms/roomsStore';
import { ProfileScreen } from '@/settings/you/ProfileScreen';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { WatchPage } from '@/watch/screen/WatchPage';

/**
 * Does nothing at first, so the hook can call it even when a test fails before it has drawn
 * anything.
 */
let release = () => {};
// An error logged during a test stays out of the output; restoreAllMocks brings the real function
// back.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

/** A backend that says nothing, can't be reached, or has nothing. */
const ANSWERS = {
  // Never settles, so whatever waits for it stays loading as long as the screen is drawn.
  loading: () => new Promise(() => {}),
  // The kind of error that fetch rejects with when the network can't be reached.
  failed: () => Promise.reject(new TypeError('Failed to fetch')),
  loaded: () => [],
};
/**
 * The last row opens this circle by its id and also lists it among the rooms. idOf(99) is in no
 * row's rooms.
 */
const chat = circleOf(1, 'Family');

// A row holds a name, the words that claim something is missing, what to draw and the rooms to
// know. The drawing is a function, so each state gets elements of its own.
it.each<[screen: string, claim: RegExp, draw: () => ReactNode, rooms?: (typeof chat)[]]>([
  ['the profile', /nobody sees your photo/, () => <ProfileScreen />],
  ['the battery', /nobody sees it/, () => <BatteryScreen />],
  ['the chats', /^No circles yet/, () => <CirclesTab />],
  ['the chats at home', /^No chats yet/, () => <HomeChats />],
  ['the circles', /^You're not in a circle yet/, () => <CirclesPage />],
  ['the people', /^No one yet/, () => <ConnectionsPage />],
  ['the invitations', /^Nothing waiting/, () => <InvitationsPage />],
  ['the starred messages', /^Nothing starred/, () => <StarredList roomId={undefined} />],
  ['the members of a circle', /^You're not in this circle/, () => at(idOf(99), <MembersPage />)],
  [
    'the games of a circle',
    /^We can't find this/,
    () => (
      <Opened by={{ circle: idOf(99) }}>
        <GroupGames />
      </Opened>
    ),
  ],
  ['watching together', /^Watching together works in/, () => at(idOf(99), <WatchPage />)],
  [
    'a question of the couple',
    /^This question isn't here/,
    () => (
      <Opened by={{ round: 'gone' }}>
        <CoupleProvider>
          <RevealScreen />
        </CoupleProvider>
      </Opened>
    ),
    [circleOf(2, 'Us', 'couple')],
  ],
  ['what a chat has brought', /^No photos or videos/, () => at(chat.id, <MediaScreen />), [chat]],
])('%s: nothing is said to be missing before that is known', async (_, claim, draw, rooms = []) => {
  // The proxy gives the same answer for whatever name is read from it, so a screen can't reach a
  // backend function that is in another state.
  function open(lists: keyof typeof ANSWERS) {
    release = show(
      <ChatsStage lists={lists} rooms={rooms} answers={new Proxy({}, { get: () => ANSWERS[lists] })}>
        {draw()}
      </ChatsStage>,
    );
  }
  // Reads the page as it is now, without waiting, so it serves both the single look below and the
  // poll at the end.
  const isClaimed = () => page.getByText(claim).elements().length > 0;
  const claimed: boolean[] = [];
  for (const state of ['loading', 'failed'] as const) {
    open(state);
    // That a text is absent is true from the start and can't be polled for, so a wrong claim gets
    // 400 ms to appear.
    await new Promise((resolve) => setTimeout(resolve, 400));
    claimed.push(isClaimed());
    // Taken down before the next state is drawn, or a claim left over from this one would count
    // for that one.
    release();
  }
  // Compared together, so a failure tells which state was wrong: [false, true] means that the
  // claim came after the failed answer.
  expect(claimed).toEqual([false, false]);
  // Shows that the pattern fits what the screen really says. Without this a misspelt claim would
  // pass the checks above.
  open('loaded');
  await expect.poll(isClaimed).toBe(true);
});

/**
 * Stands below the table that uses it, which works because the rows call it only when a test draws
 * them.
 */
const at = (id: string, screen: ReactNode) => <Opened by={{ id }}>{screen}</Opened>;

/**
 * Makes the hook's answer visible as text: "Looking" stands for as long as missing is null or
 * undefined.
 */
function Known() {
  const { missing } = useKnownRoom(idOf(99));
  return <Text>{missing ?? 'Looking'}</Text>;
}

it('does not say that somebody is out of a circle before it was looked for', async () => {
  const rooms = createRooms();
  // The list counts as loaded and was given no room 99, but the refresh below never ends. The hook
  // must not take the list alone for an answer.
  rooms.loaded.set(true);
  release = show(
    <RoomsContext value={{ ...rooms, refresh: () => new Promise(() => {}) }}>
      <Known />
    </RoomsContext>,
  );
  await expect.element(page.getByText('Looking')).toBeVisible();
});

it('does not say that no GIF was found while it still looks', async () => {
  const end = fakeWorld({ giphy: 'silent' });
  const close = show(<GiphyTab kind="gifs" height={400} onPick={() => {}} onSearching={() => {}} />);
  // The tab is taken down first, and then the fake world that it draws from ends.
  release = () => (close(), end());
  // The wait below starts once the tab is drawn, since a blank page would not say "Nothing found."
  // either.
  await expect.element(page.getByText('Powered by GIPHY')).toBeVisible();
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(page.getByText('Nothing found.').elements()).toEqual([]);
});
