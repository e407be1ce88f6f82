import { afterAll, beforeAll, expect, it } from 'vitest';
import { openWorld, type World } from './world';

let world: World;
beforeAll(async () => void (world = await openWorld()));
afterAll(() => world.close());

it('two people sign up with the codes from their mails and open the app side by side', async () => {
  const [ada, noor] = await Promise.all([world.person('Ada'), world.person('Noor')]);
  const ids = await Promise.all([ada.signUp(), noor.signUp()]);
  expect(new Set(ids).size).toBe(2);
  for (const person of [ada, noor]) {
    await person.page.goto('/welcome');
    await person.page.getByRole('heading', { name: 'Welcome' }).waitFor();
    expect(person.faults).toEqual([]);
    await person.leave();
  }
});

it('gives a phone its camera, its place and its network', async () => {
  const ada = await world.person('Ada', { place: { latitude: 52.37, longitude: 4.9 } });
  await ada.page.goto('/');
  const found = await ada.page.evaluate(async () => {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true, audio: true });
    const place = await new Promise<GeolocationPosition>((yes, no) =>
      navigator.geolocation.getCurrentPosition(yes, no),
    );
    return { tracks: stream.getTracks().length, latitude: place.coords.latitude, isolated: crossOriginIsolated };
  });
  expect(found).toEqual({ tracks: 2, latitude: 52.37, isolated: true });
  await ada.offline();
  expect(await ada.page.evaluate(() => fetch('/').catch(() => 'no network'))).toBe('no network');
  await ada.online();
  expect(await ada.page.evaluate(async () => (await fetch('/')).status)).toBe(200);
  await ada.leave();
});

it('shows the app in a column on a wide screen, and keeps the address', async () => {
  const ada = await world.person('Ada', { viewport: { width: 1280, height: 800 } });
  await ada.page.goto('/devices');
  const column = ada.page.frameLocator('#column');
  await column.getByRole('heading', { name: 'Devices' }).waitFor();
  await column.getByRole('button').click();
  await ada.page.waitForURL('**/_sitemap');
  expect((await ada.page.locator('#column').boundingBox())?.width).toBe(430);
  await ada.leave();
});
