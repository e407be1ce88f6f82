/*
 * Drives the circle pages in a browser against a staged backend, from making a circle and handing
 * out its code to managing its members, leaving it and ending a chat. The tests stage the rooms,
 * connections and answers they need, press what a user would press, and check the words on the
 * screen and often the bodies sent. Answers are functions, run at each request, so a test can
 * change what they give while the page is open. What a test shows is taken away through `release`
 * before the next begins.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import type { ComponentProps, ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { JourneyContextValue } from '@/account/JourneyContext';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Opened } from '../opened.fake';
import { connectionWith, Newcomer, PeopleStage } from '../people/people.fake';
import { CirclesPage } from './CirclesPage';
import { MembersPage } from './MembersPage';
import { NewCircleCodePage } from './NewCircleCodePage';
import { NewCirclePage } from './NewCirclePage';

/**
 * Does nothing until a test has shown something, so the clean-up also works after one that failed
 * before that.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;
const open = (stage: Stage, screen: ReactNode) => {
  release = show(<PeopleStage {...stage}>{screen}</PeopleStage>);
};
const text = (words: string | RegExp) => page.getByText(words);
/**
 * Exact, because names here begin alike: "Invite" must not find "Invite Sam", nor "Remove Noor"
 * the pill "Remove Noor from the circle".
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const fail = () => Promise.reject(new Error('broken'));

const family = { ...circleOf(1, 'Family', 'family'), isAdmin: true };
const choir = circleOf(2, 'Choir');

/**
 * Number 1 is the user, and here also admin and creator unless `fields` says otherwise.
 */
const person = (n: number, display_name: string, fields: object = {}) => ({
  member_id: idOf(n + 100),
  user_id: n === 1 ? ME : `user ${display_name}`,
  display_name,
  hex_tone: 'sage',
  role: n === 1 ? 'host' : 'member',
  is_self: n === 1,
  is_admin: n === 1,
  is_creator: n === 1,
  ...fields,
});
const [ines, noor, sam] = [person(1, 'Ines'), person(2, 'Noor'), person(3, 'Sam')];

it('makes one circle, however often it is asked to, and leads back to it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const create = vi.fn<(body: Record<string, unknown>) => unknown>();
  // The first attempt fails and later ones succeed, so one test goes through a failure and the try
  // after it.
  create.mockImplementationOnce(fail).mockReturnValue([{ constellation_id: family.id, code: 'WM8Q0W' }]);
  const advance = vi.fn<JourneyContextValue['advance']>();
  open(
    { answers: { create_constellation: ({ body }) => create(body) } },
    <Newcomer advance={advance}>
      <NewCirclePage />
    </Newcomer>,
  );
  const name = page.getByRole('textbox', { name: 'Circle name' });
  // Blanks alone are trimmed to nothing and do not count as a name.
  await name.fill('   ');
  await expect.element(button('Create circle')).toBeDisabled();
  // One blank and eight times six letters make 49 characters, of which the field keeps the first
  // 40. The blank counts, as the text is trimmed later.
  await name.fill(` ${'Sunday'.repeat(8)}`);
  await expect.element(name).toHaveValue(` ${'Sunday'.repeat(8)}`.slice(0, 40));
  await name.fill(' Sunday people ');
  await page.getByRole('switch', { name: 'Feeling and activity' }).click();
  await button('Create circle').click();
  await expect.element(text("You're offline. Check your connection and try again.")).toBeVisible();
  // The draft is cleared only after a success, so what was typed is still there, blanks and all.
  await expect.element(name).toHaveValue(' Sunday people ');

  // Two quick clicks after the one that failed. Two calls in all mean that the second click of the
  // pair created nothing.
  await button('Create circle').dblClick();
  await expect.element(text('At /new/invite')).toBeVisible();
  // Nothing was changed between the attempts, so both must carry the same id. With a new one, a
  // first request that had gone through unnoticed would leave a second circle behind.
  const [[first], [second]] = create.mock.calls as [[Record<string, unknown>], [Record<string, unknown>]];
  expect(create).toHaveBeenCalledTimes(2);
  expect(second).toEqual(first); // the id, too
  // Activity is off as well as glow, although updates was left on, because it needs feeling too.
  const shared = { p_place: true, p_glow: false, p_activity: false, p_battery: false };
  expect(first).toEqual({ p_name: 'Sunday people', p_kind: 'friends', ...shared, p_id: expect.any(String) });
  expect(advance).toHaveBeenCalledExactlyOnceWith('circle-chosen');
});

it('invites those with whom a circle was begun, as soon as it is there', async () => {
  const create_constellation = () => [{ constellation_id: family.id, code: 'WM8Q0W' }];
  const add_member = vi.fn<() => string>(() => 'invitation');
  open(
    { answers: { create_constellation, add_member }, connections: [connectionWith('Jo')] },
    <Newcomer advance={() => {}}>
      <NewCirclePage />
    </Newcomer>,
  );
  await expect.element(button('Create circle')).toBeDisabled();
  // `waitFor` tries again for as long as the call throws, so the test need not know when the
  // router is ready. The stranger is no connection of the user's: Jo alone is named, and one
  // invitation goes out.
  await vi.waitFor(() => router.setParams({ with: 'user Jo,user Stranger' }));
  await expect.element(text('Jo will get an invite.')).toBeVisible();
  await page.getByRole('textbox', { name: 'Circle name' }).fill('Us');
  await button('Create circle').click();
  await expect.element(text('At /new/invite')).toBeVisible();
  expect(add_member).toHaveBeenCalledOnce();
});

it('shows of each circle who is there now and how many share', async () => {
  // Read by the answer at each request, so that the choir can grow while its page is out of sight.
  let inChoir = [ines, noor];
  // The first was seen just now and the second in 1970, so of the two one counts as sharing.
  const ledger = [
    { member_id: 'a', captured_at: new Date().toISOString(), battery_pct: 60 },
    { member_id: 'b', captured_at: new Date(0).toISOString(), battery_pct: 60 },
  ];
  const answers: Stage['answers'] = {
    constellation_people: ({ body }) => (body.p_constellation === family.id ? [ines] : inChoir),
    constellation_ledger: ({ body }) => (body.p_constellation === family.id ? ledger : []),
  };
  open({ rooms: [family, choir, circleOf(3, 'Us', 'couple')], answers }, <CirclesPage />);
  await expect.element(button('Family, 1 person · you run it, 1 sharing')).toBeVisible();
  // A couple's room is a room of the user's but is not listed among the circles.
  await expect.element(text('Us')).not.toBeInTheDocument();
  await button('Choir, 2 people · member').click();
  await expect.element(text(`At /members/${choir.id}`)).toBeVisible();
  // Changed while another page is shown. Had the list kept its first answer, it would still say 2
  // people after going back.
  inChoir = [ines, noor, sam];
  router.back();
  await expect.element(button('Choir, 3 people · member')).toBeVisible();
});

// Null marks the row in which nothing can be said yet; a progress bar is awaited there. The count
// after it makes sure that the empty sentence does not slip in while loading or after a failure.
it.each<[lists: Stage['lists'], words: string | null]>([
  ['loaded', "You're not in a circle yet. Start one, or join with a code someone gave you."],
  ['failed', "We couldn't load your circles."],
  ['loading', null],
])('says that there are no circles only when that is known: %s', async (lists, words) => {
  open({ lists }, <CirclesPage />);
  await expect.element(words === null ? page.getByRole('progressbar') : text(words)).toBeVisible();
  expect(text(/not in a circle/).elements()).toHaveLength(lists === 'loaded' ? 1 : 0);
});

// The circle and its code are the same in both rows. What differs is the journey around the page,
// and with it the place Done leads to.
it.each<[who: 'newcomer' | 'settled', end: string]>([
  ['newcomer', '/permissions/location'],
  ['settled', `/thread/${family.id}`],
])('leads somebody %s from the code of their new circle to %s', async (who, end) => {
  const answers: Stage['answers'] = {
    constellation_people: () => [ines],
    constellation_code: () => 'WM8Q0W',
    join_codes: () => [],
  };
  const screen = (
    <Opened by={{ id: family.id }}>
      <NewCircleCodePage />
    </Opened>
  );
  // The list of rooms does not have it yet.
  open({ answers }, who === 'newcomer' ? <Newcomer advance={() => {}}>{screen}</Newcomer> : screen);
  await expect.element(page.getByLabelText('Invite code W M 8 Q 0 W')).toBeVisible();
  await expect.element(text('Waiting for people to use the code.')).toBeVisible();
  await button('Done').click();
  await expect.element(text(`At ${end}`)).toBeVisible();
});

const request = { id: idOf(5), constellation_id: family.id, circle_name: 'Family', kind: 'family' };
/**
 * 9e6 milliseconds are 150 minutes, so the request is still open while the tests run.
 */
const waiting = { ...request, requester_name: 'Sam', created_at: new Date(), expires_at: new Date(Date.now() + 9e6) };

it('waits for nobody to use a new code once somebody has', async () => {
  // Ines is alone inside and nobody was invited, so it is the open request that takes the waiting
  // sentence away.
  const answers = { constellation_people: () => [ines], join_requests_to_me: () => [waiting] };
  const code = <NewCircleCodePage />;
  open({ answers }, <Opened by={{ id: family.id }}>{code}</Opened>);
  await expect.element(text('Sam entered your circle’s code.')).toBeVisible();
  await expect.element(text('Waiting for people to use the code.')).not.toBeInTheDocument();
});

/**
 * Opens the family unless another room is given. `stage` comes after the usual rooms and can
 * replace them.
 */
const openMembers = (stage: Stage, { id }: { id: string } = family) =>
  open(
    { rooms: [family, choir], ...stage },
    <Opened by={{ id }}>
      <MembersPage />
    </Opened>,
  );

it('lets those who run a circle manage its members', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Taken one at a time: after the first answer the page says that an invite was sent, after the
  // second that Sam has joined.
  const invitations = [idOf(9), ''];
  const change = vi.fn<(body: object) => unknown>(() => null);
  let reads = 0;
  const answers: Stage['answers'] = {
    // The first read works and those after it fail. The rows of the first stay on the page, which
    // is why Noor can still be pressed further down.
    constellation_members: () => (reads++ === 0 ? [ines, noor] : fail()),
    set_admin: ({ body }) => change(body),
    remove_member: fail,
    add_member: () => invitations.shift(),
  };
  openMembers({ answers, connections: [connectionWith('Noor'), connectionWith('Sam')] });
  await button('Make Noor an admin').click();
  // The change went through, though the members could not be read after it.
  await expect.element(text("We couldn't load the people in this circle. Try again.")).toBeVisible();
  // Noor is no admin, so the pill asks for the opposite, and the failed read must not make the
  // page send it again.
  expect(change).toHaveBeenCalledExactlyOnceWith({ p_member: noor.member_id, p_admin: true });
  await button('Remove Noor from the circle').click();
  // The pill only opened the sheet. This is the sheet's own button, which does the removing.
  await button('Remove Noor').click();
  await expect.element(text("Noor wasn't removed. Try again.")).toBeVisible();
  // The user's own row has nothing to press, neither a profile nor the admin pills.
  expect(button(/Ines/).elements()).toEqual([]);

  await button('Invite').click();
  // In the viewport and not merely on the page: the picker lies far below the tile, and pressing
  // Invite has to scroll to it.
  await expect.element(button('Invite Sam')).toBeInViewport();
  // Noor is connected too, but is in the circle already.
  expect(button('Invite Noor').elements()).toEqual([]);
  await button('Invite Sam').click();
  await expect.element(text('Invite sent to Sam.')).toBeInViewport();
  await button('Invite Sam').click();
  await expect.element(text('Sam has joined Family.')).toBeVisible();
});

it('renames a circle to what was typed, and offers that only for another name', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const rename = vi.fn<(body: object) => unknown>(() => 'Home');
  // Fails once, so that the second Save shows that the edit outlived the failure.
  rename.mockImplementationOnce(fail);
  openMembers({ answers: { constellation_members: () => [ines], rename_constellation: ({ body }) => rename(body) } });
  const name = page.getByRole('textbox', { name: 'Rename Family' });
  // Trimmed, this is the present name, so there is nothing to save.
  await name.fill(' Family ');
  expect(button('Save').elements()).toEqual([]);
  await name.fill('Home ');
  await button('Save').click();
  await expect.element(text("The name didn't change. Names can be up to 40 characters.")).toBeVisible();
  await button('Save').click();
  await expect.element(text('Saved.')).toBeVisible();
  expect(rename).toHaveBeenLastCalledWith({ p_constellation: family.id, p_name: 'Home ' });
});

it('gives a member who runs nothing the profiles and the way out, and reads nothing after it', async () => {
  // `person` makes number 1 an admin and the creator, so both are taken back here. The mock counts
  // the reads for the last check.
  const members = vi.fn<() => unknown>(() => [{ ...ines, is_admin: false, is_creator: false }, noor, sam]);
  const leave = vi.fn<(body: object) => unknown>(() => null);
  openMembers({ answers: { constellation_members: members, leave_constellation: ({ body }) => leave(body) } }, choir);
  await expect.element(button('Noor, open their profile, No chat yet')).toBeVisible();
  for (const name of ['Invite', 'Make Noor an admin', 'Invite from your people']) {
    expect(button(name).elements()).toEqual([]);
  }
  await button('Leave Choir').click();
  await expect.element(text(/^You'll stop seeing everyone here.* Your messages stay in the chat/)).toBeVisible();
  expect(leave).not.toHaveBeenCalled();
  // The page's button and the one in the sheet have the same name. The sheet's comes last.
  await button('Leave Choir').last().click();
  await expect.element(text('At /signals')).toBeVisible();
  expect(leave).toHaveBeenCalledExactlyOnceWith({ p_constellation: choir.id });
  // The one read is from opening the page. Leaving must not set off another for a room that the
  // user is no longer in.
  expect(members).toHaveBeenCalledOnce();
});

it.each([
  ['free', [ines]],
  ['taken', [ines, noor]],
])("offers the second place in a couple's room only while it is free: %s", async (place, members) => {
  const us = { ...circleOf(5, 'Us', 'couple'), isAdmin: true };
  openMembers({ rooms: [us], answers: { constellation_members: () => members } }, us);
  // Waits for the count first. Before the members are known no place is offered anyway, and the
  // row "taken" would pass without proving anything.
  await expect.element(page.getByRole('heading', { name: `${members.length} in this circle` })).toBeVisible();
  expect(button('Invite').elements()).toHaveLength(place === 'free' ? 1 : 0);
  expect(text('Add someone').elements()).toHaveLength(place === 'free' ? 1 : 0);
});

it('tells the last one in a circle that it is deleted with them', async () => {
  // Gets the resolver of the pending request, so the test decides when the members arrive.
  let arrive = (_members: unknown) => {};
  openMembers({ answers: { constellation_members: () => new Promise((answer) => (arrive = answer)) } });
  await button('Leave Family').click();
  // While the members are unread the sheet can only say "if". It is still open when they arrive,
  // and then has to say for certain that Ines is the last one.
  await expect.element(text(/ If you're the last one here, the circle is deleted/)).toBeVisible();
  arrive([ines]);
  await expect.element(text(/^You're the last one here. The circle is deleted/)).toBeVisible();
});

it('ends the connection that a chat of two belongs to, and asks without what went wrong before', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const direct = circleOf(4, '', 'direct');
  const remove = vi.fn<(body: object) => unknown>(() => null).mockImplementationOnce(fail);
  const answers: Stage['answers'] = {
    constellation_members: () => [ines, sam],
    remove_connection: ({ body }) => remove(body),
  };
  // The connection names the room it belongs to by `roomId`. That is how leaving this chat comes
  // to remove Sam's connection.
  openMembers({ rooms: [direct], connections: [connectionWith('Sam', { roomId: direct.id })], answers }, direct);
  await expect.element(page.getByRole('heading', { name: 'In this chat' })).toBeVisible();
  await expect.element(text('Chat · 2 people')).toBeVisible();
  await button('End connection').click();
  await expect.element(text(/^This ends your connection with Sam/)).toBeVisible();
  await button('Delete chat').click();
  await expect.element(text(/^You're offline/)).toBeVisible();
  // The failure belongs to the attempt that was cancelled. Opened again, the sheet must ask its
  // question without the old sentence.
  await button('Cancel').click();
  await button('End connection').click();
  await expect.element(text(/^This ends your connection with Sam/)).toBeVisible();
  expect(text(/^You're offline/).elements()).toEqual([]);
  await button('Delete chat').click();
  await expect.element(text('At /signals')).toBeVisible();
  expect(remove).toHaveBeenLastCalledWith({ p_conn: 'connection Sam' });
});

// There are no rooms in either row. Only a list that has loaded proves that the user is not in the
// circle.
it.each<[lists: Stage['lists'], words: string]>([
  ['loaded', "You're not in this circle."],
  ['failed', "We couldn't load your circles."],
])('with the rooms %s, a circle that is not among them says: %s', async (lists, words) => {
  openMembers({ rooms: [], lists });
  await expect.element(text(words)).toBeVisible();
});

it('offers to invite only people who are connected', async () => {
  const mine = { ...circleOf(1, 'Family', 'family'), isAdmin: true };
  const me = {
    member_id: idOf(101),
    user_id: ME,
    display_name: 'Ines',
    is_self: true,
    is_admin: true,
    is_creator: true,
  };
  release = show(
    <PeopleStage
      rooms={[mine]}
      connections={[connectionWith('Noor'), connectionWith('Sam', { status: 'pending' })]}
      answers={{ constellation_members: () => [me] }}
    >
      <Opened by={{ id: mine.id }}>
        <MembersPage />
      </Opened>
    </PeopleStage>,
  );
  await page.getByRole('button', { name: 'Invite from your people' }).click();
  // Noor is awaited first. Once she is there the picker is drawn, and that Sam is missing from it
  // means something.
  await expect.element(page.getByRole('button', { name: 'Invite Noor' })).toBeVisible();
  expect(page.getByRole('button', { name: 'Invite Sam' }).elements()).toEqual([]);
});

it('tells an admin who says not now that another one has answered, and shows whom they let in', async () => {
  // Both answers look at this one list, so the request is gone as soon as there is a third member.
  let members = [ines, noor];
  openMembers({
    answers: {
      constellation_members: () => members,
      join_requests_to_me: () => (members.length === 2 ? [waiting] : []),
      answer_join_request() {
        members = [ines, noor, sam];
        return [{ outcome: 'gone', circle: null }];
      },
    },
  });
  // The user declines, but the answer says that the request was already settled. The members have
  // to be read again even so, or the page would still count 2 and not show Sam.
  await button('Not now').click();
  await expect.element(text('That request is no longer open.')).toBeVisible();
  await expect.element(text('3 in this circle')).toBeVisible();
});
