/*
 * Checks how pictures with a key are fetched, kept and forgotten, and what shows while one loads
 * or fails. Each test mounts the component on a stage and reads the images in the document. Those
 * about keeping replace fetch, so they can count its calls or hold back an answer. The store of
 * kept pictures outlives a test, so each test with a key uses one of its own.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { CACHE, listAt } from '../browser/fileStore';
import { forgetPictures, MovingPicture } from './movingPicture';

const PICTURE = '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>';
/** The same size as somebody's photo. */
const PHOTO = Uint8Array.from(atob('R0lGODlhBwAFAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'), (character) =>
  character.charCodeAt(0),
);
const size = { width: 70, height: 50 };

let release = () => {};
afterEach(() => {
  // Also takes down the picture of a test that failed halfway, which the next one would otherwise
  // count among its images.
  release();
  vi.restoreAllMocks();
});

/**
 * The natural width is 0 for an image that hasn't loaded or can't, so the list tells both how many
 * images there are and which of them show something.
 */
const shown = () => {
  const images = Array.from(document.images);
  return images.map(({ naturalWidth }) => naturalWidth);
};

it('fetches a private picture once, whatever its address is later, and then shows it without one', async () => {
  // Makes a new Response for each call, as the body of one can be read only once.
  const fetches = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(PHOTO));
  for (const uri of ['https://backend.invalid/a?token=1', 'https://backend.invalid/a?token=2', null]) {
    release = show(<MovingPicture uri={uri} cacheKey="media/once.webp" style={size} />);
    await expect.poll(shown).toEqual([7]);
    release();
  }
  expect(fetches).toHaveBeenCalledOnce();
  await forgetPictures();
  release = show(<MovingPicture uri="https://backend.invalid/a?token=3" cacheKey="media/once.webp" style={size} />);
  await expect.poll(() => fetches.mock.calls.length).toBe(2);
});

it('keeps nothing that arrives after the pictures were forgotten', async () => {
  // Stays open until the test resolves it, so that forgetting falls between the request and its
  // answer.
  const answer = Promise.withResolvers<Response>();
  const fetches = vi.spyOn(globalThis, 'fetch').mockReturnValue(answer.promise);
  const uri = `data:image/svg+xml,${encodeURIComponent(PICTURE)}`;
  release = show(<MovingPicture uri={uri} cacheKey="media/late.webp" style={size} />);
  await expect.poll(() => fetches.mock.calls.length).toBe(1);
  await forgetPictures();
  answer.resolve(new Response(PICTURE, { headers: { 'content-type': 'image/svg+xml' } }));
  // The picture still shows, straight from its address, though nothing of it may be stored.
  await expect.poll(shown).toEqual([7]);
  expect(await listAt(`${CACHE}pictures/`)).toEqual([]);
});

it('shows the still picture until the moving one is there', async () => {
  const still = `data:image/svg+xml,${encodeURIComponent(PICTURE)}`;
  release = show(<MovingPicture uri="/nowhere.gif" still={still} style={size} />);
  // The still picture has loaded, and the one behind the missing address has not.
  await expect.poll(shown).toEqual([7, 0]);
  release();
  // The first 7 in this address is the width, so the result is another picture, 9 wide. Finding it
  // alone proves that the still one was taken away.
  release = show(<MovingPicture uri={still.replace('7', '9')} still={still} style={size} />);
  await expect.poll(shown).toEqual([9]);
});

it('tells how large a picture is, and from which address there is none', async () => {
  const told: unknown[] = [];
  const tell = { onLoad: (loaded: unknown) => told.push(loaded), onError: () => told.push('none') };
  // Meets only what scripts fetch. The image element asks for its address by itself and fails
  // there on its own.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('', { status: 404 }));
  release = show(<MovingPicture uri="/gone.webp" cacheKey="media/gone.webp" {...tell} style={size} />);
  await expect.poll(() => told).toEqual(['none']);
  await expect.element(page.elementLocator(document.images[0] ?? document.body)).not.toBeVisible(); // a browser's own sign
  release();
  release = show(<MovingPicture uri={`data:image/svg+xml,${encodeURIComponent(PICTURE)}`} {...tell} style={size} />);
  await expect.poll(() => told).toEqual(['none', { width: 7, height: 5 }]);
});
