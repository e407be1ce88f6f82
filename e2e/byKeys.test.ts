/*
 * Takes people through chats, photos, voice notes, check-ins, a couples room and games with the
 * keyboard alone. keysOf wraps a page so that a step either walks the focus to something by its
 * name, waits for the focus to arrive by itself, or waits for words in a status region. The
 * difference matters: go and press succeed wherever a thing can be reached, while isAt fails
 * unless the app has put the focus there. One test instead fakes the clock and refuses messages,
 * to count what is announced.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { field, meet, write } from './chatPage';
import { play } from './gamePage';
import { hurry } from './partyPage';
import { it } from './world';

/** Somebody who never touches the screen, and knows things by their names. */
function keysOf(page: Page) {
  /** What the focus is on, which they have to see. */
  const at = () =>
    page.evaluate(() => {
      const element = document.activeElement as HTMLElement;
      if (element === document.body) return 'nothing';
      // Overlapping the window in part is enough to count as seen. Otherwise the label is
      // withheld, so a search by name doesn't succeed on a control that has the focus but lies
      // beyond the edge.
      const { x, y, width, height } = element.getBoundingClientRect();
      const isSeen = element.checkVisibility() && x < innerWidth && y < innerHeight && x + width > 0 && y + height > 0;
      return isSeen ? element.ariaLabel || element.innerText.trim() : 'something out of sight';
    });

  /** Goes on with a key until the focus is on what is called that. */
  async function go(name: RegExp, key = 'Tab') {
    const passed: string[] = [];
    await expect
      .poll(
        async () => {
          // The name is tested before the key is pressed, so nothing is pressed if the focus is
          // there already. After 40 presses without success the poll starts again from wherever
          // the focus stands, until a minute is over, which also finds controls that appear late.
          for (let steps = 0; steps < 40; steps++) {
            const here = await at();
            if (name.test(here)) return true;
            passed.push(here);
            await page.keyboard.press(key);
          }
          return false;
        },
        { message: `${name} can be reached by ${key}`, timeout: 60_000 },
      )
      .toBe(true)
      .catch((error: Error) => {
        // The names that were passed, each given once, show where the focus went instead.
        throw new Error(`${error.message}. The focus came by: ${[...new Set(passed)].join(' | ')}`);
      });
  }

  return {
    go,
    async press(name: RegExp, key = 'Enter') {
      await go(name);
      await page.keyboard.press(key);
    },
    /** The focus comes there by itself. */
    isAt: (name: RegExp) => expect.poll(at).toMatch(name),
    // Attached is enough, since a region meant for screen readers needn't be visible.
    hears: (words: RegExp) => page.getByRole('status').filter({ hasText: words }).waitFor({ state: 'attached' }),
    type: (text: string) => page.keyboard.type(text),
    key: (name: string) => page.keyboard.press(name),
  };
}

it('lets two people have their evening by keys and names alone', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id, member, ids } = await meet(backend, 'friends', [...people]);
  const [ada, noor] = [keysOf(people[0].page), keysOf(people[1].page)];
  const { client } = people[1];

  await Promise.all(people.map(({ page }) => page.goto(`/thread/${id}`)));
  await Promise.all([ada, noor].map((one) => one.isAt(/circle info/)));
  await ada.go(/^Message$/);
  await ada.type('Dinner?');
  await ada.press(/^Send$/);
  await ada.isAt(/^Message$/);
  await noor.hears(/^Ada: Dinner\?$/);

  // Noor's own client uploads the picture and inserts the message, so both happen with her rights,
  // and Ada's page has to learn of them from the backend.
  const path = `${id}/${ids[1]}/lake.webp`;
  const picture = await readFile('assets/images/welcome/curls.webp');
  expect((await client.storage.from('media').upload(path, picture, { contentType: 'image/webp' })).error).toBeNull();
  const photo = { constellation_id: id, sender_member_id: member[1] ?? '', kind: 'photo', media_path: path };
  expect((await client.from('messages').insert(photo)).error).toBeNull();
  await ada.hears(/^Noor: /);

  await ada.go(/^Noor's photo/);
  // Shift+F10 here and ContextMenu further down are the two usual keys for a context menu, and
  // either has to work on the focused message.
  await ada.key('Shift+F10');
  await ada.isAt(/❤️/); // before that, the keys would still move along the chat
  await ada.press(/^React ❤️$/);
  await ada.hears(/^Reacted ❤️$/);
  await people[1].page.getByRole('button', { name: /❤️/ }).waitFor();
  await ada.isAt(/^Noor's photo/);
  await ada.key('ContextMenu');
  await ada.isAt(/❤️/);
  await ada.press(/^Reply$/);
  await ada.isAt(/^Message$/);
  await ada.type('How still it is');
  await ada.press(/^Send$/);
  await noor.hears(/^Ada: How still it is$/);

  await noor.press(/^Record a voice note$/);
  await noor.go(/^Cancel recording$/);
  // Gives the recording some length; the name it gets below has to show less than ten seconds.
  await people[1].page.waitForTimeout(1_500);
  await noor.press(/^Send$/);
  await people[0].page.getByRole('group', { name: /^Noor: voice note, 0:0\d/ }).waitFor();

  const moment = { p_constellation: id, p_body: 'The lake was warm tonight', p_recipients: [member[0] ?? ''] };
  expect((await client.rpc('post_spark', moment)).error).toBeNull();
  await people[0].page.goto('/signals');
  await ada.press(/^Noor, new moment$/);
  await ada.isAt(/^Open Noor$/);
  await ada.press(/^Close$/);
  await ada.isAt(/^Noor, /);

  await ada.press(/^Send a check-in, share/);
  await ada.isAt(/^What's happening\?$/); // before that, the sheet would take the focus back
  await ada.press(/^(Send a )?[Cc]heck-in/);
  await ada.isAt(/^Send a check-in$/);
  await ada.go(/^Home safe/);
  // Arrow keys lead from one choice to the next here, after Tab has reached the first.
  await ada.go(/^Free to talk/, 'ArrowDown');
  await ada.key('Enter');
  await ada.press(/^Noor/);
  await ada.press(/^Send to Noor$/);
  await ada.hears(/^Check-in sent$/);

  await people[0].page.goto('/you');
  await ada.press(/^Pause/);
  await ada.isAt(/^Pause sharing$/);
  await ada.press(/^Pause until /);
  await ada.hears(/^Paused until \d\d:\d\d/);
  await ada.press(/^Sign out/);
  await people[0].page.waitForURL('**/welcome');
});

it('says aloud, once for all of them, that messages were given up', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const { page } = people[0];
  // The fake clock has to be in place before the page loads, so that the app's timers are made on
  // it.
  await page.clock.install();
  await page.goto(`/thread/${id}`);
  await field(page).waitFor();
  // The handle leaves the array in the page, where the observer goes on filling it; jsonValue
  // fetches what has gathered by the end.
  const said = await page.evaluateHandle(() => {
    const words: string[] = [];
    const listen = () => words.push(document.querySelector('[role=status]')?.textContent ?? '');
    new MutationObserver(listen).observe(document.body, { childList: true, subtree: true });
    return words;
  });
  // Refuses just the sending, with Postgres's code for a missing privilege. Other requests go
  // through, so the chat itself still loads.
  await page.route('**/rest/v1/messages*', (route) =>
    route.request().method() === 'POST' ? route.fulfill({ status: 403, json: { code: '42501' } }) : route.continue(),
  );
  for (const text of ['One', 'Two']) await write(page, text);
  const givenUp = async () => {
    await page.clock.fastForward(60_000); // each attempt waits longer than the last
    return page.getByText('Not sent. Tap to try again').count();
  };
  await expect.poll(givenUp, { interval: 500 }).toBe(2);
  // The observer notes the region at each change of the page, so the same words may stand there
  // many times in a row. Repeats and blanks are dropped, but a blank in between still counts: 'A',
  // 'A', '', 'A' leaves two, and the test would fail as for a second announcement.
  const told = (await said.jsonValue()).filter((words, at, all) => words && words !== all[at - 1]);
  expect(told).toEqual(["A message wasn't sent. Tap it to try again."]);
});

it('leads a couple into their room and through it by keys and names alone', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  await meet(backend, 'friends', [...people]);
  const [ada, noor] = [keysOf(people[0].page), keysOf(people[1].page)];

  await people[1].page.goto('/couples');
  // \s also matches the line breaks and no-break spaces that a heading may contain.
  await noor.isAt(/^A\sroom\sjust\sfor/);
  await people[0].page.goto('/partner');
  await ada.isAt(/^Invite\syour\spartner/);
  await ada.press(/^Invite Noor to your couples room$/);
  await noor.hears(/^Ada invited you to a couples room$/);
  await noor.press(/^Accept/);
  await noor.isAt(/^Noor and Ada: couples info$/);
  await ada.hears(/^You and Noor are in your couples room now$/);
  await ada.press(/^Open your couples room$/);

  await ada.isAt(/^Ada and Noor: couples info$/);
  await ada.key('Enter');
  await ada.isAt(/^Couples info$/);
  await ada.press(/^Room lock/);
  await ada.isAt(/^Room settings$/);
  // Escape has to close one layer at a time, and each time the focus goes back to what had opened
  // it.
  await ada.key('Escape');
  await ada.isAt(/^Room lock/);
  await ada.key('Escape');
  await ada.isAt(/^Ada and Noor: couples info$/);

  await ada.go(/^Message$/);
  await ada.type('At the lake?');
  await ada.press(/^Send$/);
  await noor.hears(/^Ada: At the lake\?$/);
  await noor.go(/^Ada: At the lake/);
  await noor.key('ContextMenu');
  await noor.isAt(/❤️/);
  await noor.press(/^React ❤️$/);
  await ada.hears(/^Noor reacted ❤️$/);
});

it('lets them play by keys and names alone', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const [ada, noor] = [keysOf(people[0].page), keysOf(people[1].page)];
  const both = (what: (one: typeof ada) => Promise<unknown>) => Promise.all([ada, noor].map(what));

  await people[0].page.goto(`/games/${id}`);
  await ada.press(/^This or That\./);
  await ada.press(/^Start · 15 picks/);
  await people[0].page.waitForURL('**/games/play/**');
  const { pathname } = new URL(people[0].page.url());
  // The last part of the path is the game's id. This is called again for the second question.
  const linger = () => hurry(backend, pathname.split('/').at(-1) ?? '', 60);
  await people[1].page.goto(pathname);
  await noor.press(/^Join$/);
  await ada.hears(/^Noor joined\.$/);
  await ada.press(/^Start the game$/);
  await both((one) => one.hears(/^[^.]+ or [^.]+\?$/));
  await linger(); // a busy machine is slower than the five seconds
  await both((one) => one.press(/^Pick /));
  await both((one) => one.isAt(/^(Both|A split)/));
  await both((one) => one.isAt(/^This or that$/));
  await linger();
  await ada.key('Tab');
  await ada.isAt(/^Pick /);
  await ada.key('Enter');
  await ada.isAt(/, your pick$/);

  const quiz = { p_circle: id, p_kind: 'trivia', p_pack: 'general' };
  await play(people, ['start_circle_game', quiz]);
  await ada.press(/^Start the game$/);
  await both((one) => one.hears(/\?$/));
  // The question isn't fixed, so A may be right or wrong, and either verdict will do.
  await ada.press(/^A\. /);
  await ada.hears(/^(Correct! \+1|Not quite)$/);
  await noor.press(/^A\. /);
  await noor.hears(/^(Correct! \+1|Not quite)$/);
  await both((one) => one.hears(/\?$/));
  await both((one) => one.isAt(/^A\. /));

  await play(people, ['start_blockade', { p_room: id, p_four: false, p_walls: 10, p_timed: false }]);
  await noor.isAt(/^Ada’s move$/); // or she would come after it
  await ada.press(/^Step to row 8, /);
  // Ada's row 8 is row 10 - 8 = 2 when seen from Noor's side.
  await noor.hears(/^Ada: row 2, /);
  await noor.go(/^Move$/);
  await noor.go(/^Place wall · 10$/, 'ArrowRight');
  await noor.key('Enter');
  await noor.go(/^Where the wall goes$/);
  await noor.key('ArrowRight');
  await noor.key('ArrowDown');
  await noor.press(/^Drop wall$/);
  await ada.hears(/^A new wall: (Under|Right of) /);
});
