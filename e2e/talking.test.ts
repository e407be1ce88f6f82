/*
 * Three browser tests of one chat, seen from the windows of two or three people. Each invites its
 * people, has `meet` put them into a room, opens `/thread/<id>` and checks in one window what was
 * done in another. The first test is a single long conversation whose steps build on each other:
 * the reply quotes the first message, and later taps find their message by its text.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { field, meet, press, said, write } from './chatPage';
import { it, pollAhead } from './world';

/**
 * Taps the message to bring up its actions, then picks one by its name. Both matches are exact and
 * must hit a single element, because Playwright refuses to click when a locator finds two.
 */
async function choose(page: Page, text: string, action: string) {
  await page.getByText(text, { exact: true }).click();
  await page.getByRole('button', { name: action, exact: true }).click();
}

/** A finger that goes to the right over a message, too quickly to hold it. */
async function swipe(page: Page, message: RegExp) {
  // A message that isn't visible has no box. The swipe then runs along the page's top left corner,
  // and the test stops at its wait for the quote.
  const { x, y, height } = (await said(page, message).boundingBox()) ?? { x: 0, y: 0, height: 0 };
  const finger = await page.context().newCDPSession(page);
  // Each number is a distance from the message's left edge, at half its height. `touchEnd` gets
  // none, as the protocol wants no points once the finger is lifted.
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...to: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: to.map((by) => ({ x: x + by, y: y + height / 2 })) });
  // All seven events go out without waiting for answers, since round trips could stretch the swipe
  // into a long press. The finger lands at 10 and travels 100 pixels to 110.
  await Promise.all([
    send('touchStart', 10),
    ...[30, 50, 70, 90, 110].map((by) => send('touchMove', by)),
    send('touchEnd'),
  ]);
}

it('lets two people talk, answer, react, and take back what they said', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'direct', [...people]);
  await ada.clock.install();
  await ada.goto(`/thread/${id}`);
  await ada.getByText('No messages yet. Say hello.').waitFor();
  await write(ada, 'Dinner?');
  await said(ada, /^You: Dinner\?, .* · (sent|delivered)$/).waitFor();

  await noor.goto(`/thread/${id}`);
  await said(noor, /^Ada: Dinner\?/).waitFor();
  await pollAhead(ada, () => said(ada, /^You: Dinner\?, .* · read$/).count()).toBe(1);
  // Typed but not sent, so that the notice of typing can appear in Ada's window.
  await field(noor).pressSequentially('At');
  await ada.getByText('Noor is typing').waitFor();

  await swipe(noor, /Dinner/);
  await noor.getByLabel('Replying to Ada: Dinner?').waitFor();
  await write(noor, 'At eight');
  await said(ada, /^\w+: replying to You, At eight/).waitFor();
  // Looked at once, without polling: when the message has arrived, the notice must already be
  // gone.
  expect(await ada.getByText('Noor is typing').count()).toBe(0);

  await choose(ada, 'At eight', 'React ❤️');
  await noor.getByRole('button', { name: /❤️/ }).waitFor();
  await choose(ada, 'At eight', 'Copy');
  await expect.poll(() => ada.evaluate(() => navigator.clipboard.readText())).toBe('At eight');

  await choose(ada, 'At eight', 'Delete for me');
  await ada.getByText('You deleted this message').waitFor();
  // Noor's deletion below waits for a notice about this same message in Ada's window, so it has to
  // be back there first.
  await press(ada, /^Undo/);
  await said(ada, /At eight/).waitFor();
  await choose(noor, 'At eight', 'Delete for everyone');
  await press(noor, 'Delete for everyone');
  await ada.getByText('Noor deleted this message').waitFor();
  await noor.getByText('You deleted this message').waitFor(); // with what it quoted

  await choose(noor, 'Dinner?', 'Report');
  await noor.getByRole('radio', { name: /^Spam or a scam/ }).click();
  await press(noor, 'Send report');
  const reports = () => backend.db.query('select reason from reports where constellation_id = $1', [id]);
  await expect.poll(async () => (await reports()).rows).toHaveLength(1);
});

it('tells those apart who wrote before they left a circle, and sends a quick reply once', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const { id, member } = await meet(backend, 'friends', [...people]);
  const [{ page }] = people;
  for (const [index, body] of [
    [1, 'yes, at mine'],
    [2, 'no, not me'],
  ] as const) {
    const { client } = people[index];
    const message = { constellation_id: id, sender_member_id: member[index] ?? '', kind: 'text', body };
    expect((await client.from('messages').insert(message)).error).toBeNull();
  }
  // They leave after both messages are stored, so the room holds words of people who are no longer
  // members.
  for (const { client } of people.slice(1)) await client.rpc('leave_constellation', { p_constellation: id });
  await page.goto(`/thread/${id}`);
  await said(page, /^Someone: no, not me/).waitFor();
  await expect.poll(() => page.getByText('Someone', { exact: true }).count()).toBe(2);

  await page.getByRole('button', { name: 'Send On my way' }).dblclick();
  await said(page, /On my way, .* · sent/).waitFor();
  expect(await said(page, /On my way/).count()).toBe(1);
});

it('leaves a photo in sight that was just sent, however long it takes to come back', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const [{ page }] = people;
  // The handler neither answers nor aborts, so these requests hang for the whole test. The photo
  // can then only be drawn from what the page already has.
  await page.route(/\/object\/sign\/media\/.*token=/, () => {});
  await page.goto(`/thread/${id}`);
  await press(page, /^Attach a photo/);
  // Listening starts before the press, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Photos and videos');
  await (await chooser).setFiles('assets/images/welcome/curls.webp');
  const photo = page.getByRole('button', { name: /^Your photo, .* · sent/ });
  await photo.waitFor();
  const widths = () =>
    photo.locator('img').evaluateAll((all) => all.map((one) => (one as HTMLImageElement).naturalWidth));
  // `naturalWidth` stays 0 until the picture has loaded. The list of one also demands that there
  // is exactly one image.
  await expect.poll(widths).toEqual([expect.toSatisfy((width: number) => width > 0)]);
});
