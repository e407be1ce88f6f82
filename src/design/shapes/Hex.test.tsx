/*
 * Mounts hexagon avatars in a real browser and checks the DOM they draw: letter sizes, photos that
 * fail, load or come from app files, stripe ids and the cut-off of a stack. Each test hands its
 * unmount function to `release`, which runs after the test. Since loading and effects finish
 * later, many checks poll.
 */
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { files } from '@/platform/files/files';
import { show } from '@/testing/stage';
import { Hex, RingedHex } from './Hex';
import { HexStack } from './HexStack';

/**
 * Starts as a no-op so that the cleanup also works when a test fails before it mounts anything.
 */
let release = () => {};
afterEach(() => release());

it('sets the initial in proportion to the avatar', async () => {
  release = show(
    <>
      <Hex size={40} letter="ada" />
      <RingedHex size={40} letter="ben" />
    </>,
  );
  // 40 × 0.39 is 15.6, so 16px; the line height comes from the unrounded size, 15.6 × 1.2 = 18.72,
  // so 19px. In a ring the share is 0.36: 14.4 and 17.28 give 14px and 17px.
  await expect.element(page.getByText('A', { exact: true })).toHaveStyle({ fontSize: '16px', lineHeight: '19px' });
  await expect.element(page.getByText('B', { exact: true })).toHaveStyle({ fontSize: '14px', lineHeight: '17px' });
});

it('keeps the initial for a photo that does not load', async () => {
  release = show(<Hex size={40} letter="Ada" uri="data:image/png,nothing" accessibilityLabel="Ada" />);
  const avatar = page.getByRole('img');
  await expect.element(avatar).toHaveAccessibleName('Ada');
  await expect.poll(() => avatar.element().querySelector('image')).toBeNull();
  // Only the ground is left, because the clip path's polygon goes together with the picture.
  expect(avatar.element().querySelectorAll('polygon').length).toBe(1);
  expect(avatar.element().textContent).toBe('A');
});

const onePixel = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

it('shows a photo that lies in a file of the app', async () => {
  const uri = `${files.cache}picked.gif`;
  await files.write(
    uri,
    Uint8Array.from(atob(onePixel), (byte) => byte.charCodeAt(0)),
  );
  release = show(<Hex size={40} letter="Ada" uri={uri} />);
  await expect.poll(() => document.querySelector('image')?.getAttribute('href') ?? '').toMatch(/^blob:/);
});

it('draws the initial under a photo that comes up for the first time, and later the photo alone', async () => {
  const avatar = <Hex size={40} letter="Ada" uri={`data:image/gif;base64,${onePixel}`} accessibilityLabel="Ada" />;
  const element = () => page.getByRole('img').element();
  // Set up before mounting, so the event can't be missed. Load events don't bubble, hence the
  // capture; the timeout lets the image's own handler note the photo first.
  const loaded = new Promise((done) => {
    document.addEventListener('load', () => setTimeout(done), { capture: true, once: true });
  });
  release = show(avatar);
  await loaded;
  expect(element().textContent).toBe('A');
  // An avatar decides once per photo whether it comes up at once, so only a fresh mount sees that
  // it has been drawn before.
  release();
  release = show(avatar);
  await expect.poll(() => element().querySelector('image')).not.toBeNull();
  expect(element().textContent).toBe('');
  expect(element().querySelectorAll('svg').length).toBe(1);
});

it('gives each avatar stripes of its own, whatever its ground', async () => {
  release = show(
    <>
      <Hex size={40} stripes bg="#000000" />
      <Hex size={0} letter="" stripes />
    </>,
  );
  await expect.poll(() => document.querySelectorAll('pattern').length).toBe(2);
  const ids = Array.from(document.querySelectorAll('pattern'), ({ id }) => `url(#${id})`);
  // The child selector leaves out polygons inside definitions. Equal lists show that each fill
  // points to its own avatar's pattern, not to the black ground.
  const fills = Array.from(document.querySelectorAll('svg > polygon'), (polygon) => polygon.getAttribute('fill'));
  expect(new Set(ids).size).toBe(2);
  expect(fills).toEqual(ids);
});

it('shows the first few of several people', async () => {
  const people = ['Ada', 'Ben', 'Cleo', 'Dan', 'Eve', 'Fay'].map((letter) => ({ id: letter, letter }));
  release = show(<HexStack people={people} accessibilityLabel="Six people" />);
  await expect.element(page.getByLabelText('Six people')).toHaveTextContent(/^ABCD$/);
});
