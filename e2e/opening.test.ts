/*
 * Checks how the app opens: signing up, what the browser grants, the wide layout, and what shows
 * while scripts are late or lost. Several tests hold or abort a script by its address, look at the
 * page in that state, then let the script through. The last one records a sheet's position frame
 * by frame instead.
 */
import { expect } from 'vitest';
import { field, meet } from './chatPage';
import { it } from './world';

it('shows the app to two people who signed up with the codes from their mails', async ({ invite }) => {
  const people = await Promise.all([invite('Ada'), invite('Noor')]);
  const ids = await Promise.all(people.map((person) => person.signUp()));
  expect(new Set(ids).size).toBe(2);
  for (const { page } of people) {
    await page.goto('/');
    await page.getByRole('heading', { name: 'Hi, welcome to Velmora.' }).waitFor();
    expect(new URL(page.url()).pathname).toBe('/welcome');
  }
});

it('gives a phone its camera, its place, its notifications and its network', async ({ invite }) => {
  const ada = await invite('Ada', { place: { latitude: 52.37, longitude: 4.9 } });
  await ada.page.goto('/');
  const found = await ada.page.evaluate(async () => {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true, audio: true });
    const place = await new Promise<GeolocationPosition>((yes, no) =>
      navigator.geolocation.getCurrentPosition(yes, no),
    );
    const notification = new Notification('Noor is here', { body: 'Say hello' });
    notification.addEventListener('click', () => notification.close());
    return { tracks: stream.getTracks().length, latitude: place.coords.latitude, isolated: crossOriginIsolated };
  });
  // One video and one audio track make 2. The latitude is the one given to invite above.
  expect(found).toEqual({ tracks: 2, latitude: 52.37, isolated: true });
  expect(await ada.notifications.shown()).toEqual([{ title: 'Noor is here', body: 'Say hello' }]);
  await ada.notifications.tap('Noor is here');
  await expect.poll(ada.notifications.shown).toEqual([]);
  await ada.offline();
  expect(await ada.page.evaluate(() => fetch('/').catch(() => 'no network'))).toBe('no network');
  await ada.online();
  expect(await ada.page.evaluate(async () => (await fetch('/')).status)).toBe(200);
});

it('shows the app in a column on a wide screen, and keeps the address', async ({ invite }) => {
  const { page } = await invite('Ada', { viewport: { width: 1280, height: 800 } });
  await page.goto('/email');
  const column = page.frameLocator('#column');
  await column.getByRole('button', { name: 'New here? Sign up' }).click();
  // The press happens inside the frame, but it is the outer page whose address must follow.
  await page.waitForURL('**/sign-up');
  expect((await page.locator('#column').boundingBox())?.width).toBe(430);
});

it('fetches its faces beside the first script, and only once', async ({ invite }) => {
  const { page } = await invite('Ada');
  await page.goto('/');
  await page.getByRole('heading', { name: 'Hi, welcome to Velmora.' }).waitFor();
  // The browser's own record of what it loaded tells how often, and by what, each face was asked
  // for.
  const asked = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => name.includes('Geologica-'))
      .map(({ initiatorType }) => initiatorType),
  );
  expect(asked).toEqual(Array(5).fill('link')); // "css" would be a second request
});

it('shows its mark before any script has come, and takes it over', async ({ invite }) => {
  const { page } = await invite('Ada');
  let send = () => {};
  // The promise runs its function at once, so send is the real resolve before any script is asked
  // for. Scripts requested after it has resolved pass straight through.
  const sent = new Promise<void>((resolve) => (send = resolve));
  await page.route('**/*.js', (route) => sent.then(() => route.continue()));
  // Waiting for the load event would time out here, as that waits for scripts which are let go
  // only further down.
  await page.goto('/', { waitUntil: 'commit' });
  await page.getByRole('img', { name: 'Velmora' }).waitFor();
  send();
  await page.getByRole('heading', { name: 'Hi, welcome to Velmora.' }).waitFor();
  await page.locator('#launch').waitFor({ state: 'detached' });
});

it('fetches the next screens before they are pressed, and opens one again whose script did not come', async ({
  invite,
}) => {
  const ada = await invite('Ada');
  await ada.register();
  const { page } = ada;
  const tab = (name: string) => page.getByRole('tab', { name });
  const lost = /\/assets\/you-[^/]+\.js$/;
  await page.route(lost, (route) => route.abort());
  // Listens before the app opens, because the request may come while it does; no tab has been
  // pressed by then.
  const next = page.waitForRequest(/\/assets\/signals-[^/]+\.js$/);
  await ada.open('/sky');
  await next;

  await tab('You').click();
  await page.getByText("This screen didn't load.").waitFor();
  await tab('Home').click();
  await page.getByText('Just you').waitFor();
  await page.unroute(lost);
  await tab('You').click();
  // With the route lifted, the tab still shows the failure, and it is this press that brings the
  // screen.
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('heading', { name: 'How are you feeling?' }).waitFor();
});

it('shows whose chat it is while the chat itself still loads', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id, ids } = await meet(backend, 'direct', [...people]);
  const connect =
    'insert into private.connections (asker, asked, accepted, constellation_id) values ($1, $2, true, $3)';
  await backend.db.query(connect, [...ids, id]);
  const [{ page }] = people;
  let send = () => {};
  const sent = new Promise<void>((resolve) => (send = resolve));
  // Only the script with the chat itself is held, so the name in the heading has to come without
  // it.
  await page.route(/\/assets\/RoomThread-/, (route) => sent.then(() => route.continue()));
  await page.goto(`/thread/${id}`);
  await page.getByRole('heading', { name: 'Noor' }).waitFor();
  expect(await field(page).count()).toBe(0);
  send();
  await field(page).waitFor();
});

it('brings a sheet up from below, also in frames that began before it was asked for', async ({ invite }) => {
  const ada = await invite('Ada', { reducedMotion: 'no-preference' });
  await ada.register();
  const { page } = ada;
  await page.addInitScript(() => {
    const ask = requestAnimationFrame.bind(globalThis);
    // Each callback is told a time 100 ms too early, so an animation can get a frame from before
    // its own start. One that doesn't allow for this would begin with negative progress and leave
    // its path.
    globalThis.requestAnimationFrame = (tell) => ask((at) => tell(at - 100)); // as on a busy machine
    const tops: number[] = Object.assign(globalThis, { tops: [] }).tops;
    // Runs on the real frame clock, and notes the title's top only while there is a title.
    (function look() {
      const title = [...document.querySelectorAll('h1, h2')].find(
        (each) => each.textContent === 'How are you feeling?',
      );
      if (title) tops.push(title.getBoundingClientRect().top);
      ask(look);
    })();
  });
  await ada.open('/glow');
  const tops = () => page.evaluate(() => (globalThis as unknown as { tops: number[] }).tops);
  const isStill = async () => {
    // Still means 20 equal readings in a row. Fewer don't count, or a single first reading would
    // already do.
    const last = (await tops()).slice(-20);
    return last.length === 20 && new Set(last).size === 1;
  };
  await expect.poll(isStill, { timeout: 20_000 }).toBe(true);
  const all = await tops();
  // A smaller top is higher up. If the sheet rests at 300, a reading of 298 or less means that it
  // shot past its place.
  expect(Math.min(...all)).toBeGreaterThan((all.at(-1) ?? 0) - 2);
});
