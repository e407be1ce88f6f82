/*
 * Shows people's faces and a single picture in a real browser, and checks what appears and what
 * the backend is asked for. `backend()` stands between the hooks and the network: it answers for
 * profiles, signatures and photos, counts them in `asked`, and lets a test switch off signing or
 * the whole connection midway. `Face` and `Picture` turn an address into short words, so that a
 * test can wait for a text instead of comparing images. The owner is set before anything is shown,
 * because the kept photos lie in a folder named after it.
 */
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { show } from '@/testing/stage';
import { notePhotoPaths, usePersonPhoto } from './personPhotos';
import { usePhoto } from './usePhoto';

beforeEach(() => setOwner('ada'));
// Unless the real `fetch` is put back, the next `backend()` would take its own spy for the real
// one, and a request it passes on would call itself without end.
afterEach(() => {
  vi.restoreAllMocks();
  setOwner(null);
});

/** Knows a photo of everybody but Sam, and signs what it is asked for while `isOpen`. */
function backend() {
  const asked = { profiles: 0, signed: [] as string[][], photos: 0, isOpen: true, isAway: false };
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (to, init) => {
    const { pathname, searchParams } = new URL(to instanceof Request ? to.url : to, location.href);
    // Stands before the HEAD answer, so that asking whether the backend is there fails too. A
    // browser's `fetch` rejects with a TypeError when there is no network.
    if (asked.isAway) throw new TypeError('Failed to fetch');
    if (init?.method === 'HEAD') return new Response(); // whether the backend is there
    if (pathname.endsWith('/profiles')) {
      asked.profiles++;
      // The filter reads like `in.(ada,noor)`. Its words are `in`, `ada` and `noor`, and the first
      // is no id.
      const ids = searchParams.get('id')?.match(/\w+/g)?.slice(1) ?? [];
      return Response.json(ids.map((id) => ({ id, photo_path: id === 'sam' ? null : `${id}/1.jpg` })));
    }
    if (pathname.endsWith('.jpg')) {
      asked.photos++;
      return new Response('a photo');
    }
    if (!pathname.includes('/object/sign/')) return fetch(to, init);
    const { paths }: { paths: string[] } = JSON.parse(String(init?.body));
    asked.signed.push(paths);
    return Response.json(paths.map((path) => ({ path, signedURL: asked.isOpen ? `/${path}?token=t` : null })));
  });
  return asked;
}

/**
 * Puts the last two parts of the address into words: a file `…/ada_1.jpg` becomes `ada 1.jpg`, so
 * a test sees whose photo it is and which one.
 */
function Face({ who }: { who: string }) {
  const address = usePersonPhoto(who);
  return (
    <Text>
      {who}: {address ? new URL(address).pathname.split(/[/_]/).slice(-2).join(' ') : 'no photo'}
    </Text>
  );
}
/**
 * Takes the first match, because ten faces of one person show the same text and a locator with
 * several matches would fail.
 */
const reads = (words: string) => expect.element(page.getByText(words, { exact: true }).first()).toBeVisible();

it('shows the faces of a whole screen for two requests, and fetches each photo once', async () => {
  const asked = backend();
  const people = Array.from({ length: 30 }, (_, n) => ['ada', 'noor', 'sam'][n % 3] ?? '');
  const faces = people.map((who, n) => <Face key={n} who={who} />);
  const release = show(<>{faces}</>);
  await reads('ada: ada 1.jpg');
  await reads('noor: noor 1.jpg');
  await reads('sam: no photo');
  // Thirty faces need one question for profiles and one for signatures. Sam's path is null, so
  // nothing is signed for him, and the two photos are loaded once for ten faces each.
  expect(asked).toMatchObject({ profiles: 1, signed: [['ada/1.jpg', 'noor/1.jpg']], photos: 2 });
  // A new path alone makes the faces fetch again; no profile is read for it.
  notePhotoPaths({ ada: 'ada/2.jpg' });
  await reads('ada: ada 2.jpg');
  setOwner('noor');
  await reads('ada: no photo');
  release();
});

function Picture() {
  const [path, setPath] = useState<string | null>('a');
  const address = usePhoto('media', path);
  return (
    <>
      <Text>
        {path}: {address ? new URL(address).pathname.split('/').at(-1) : 'nothing'}
      </Text>
      {['a', 'b'].map((next) => (
        <Pressable key={next} role="button" onPress={() => setPath(next)}>
          <Text>Show {next}</Text>
        </Pressable>
      ))}
    </>
  );
}

it('never shows one picture in another’s place, nor to the next account', async () => {
  const asked = backend();
  const release = show(<Picture />);
  await reads('a: a');
  // Collects the text after each batch of changes to the page. A wrong picture that shows for a
  // moment would be gone again by the time `reads` looks.
  const shown: (string | null)[] = [];
  const watch = new MutationObserver(() => shown.push(document.body.textContent));
  watch.observe(document.body, { subtree: true, childList: true, characterData: true });
  await page.getByRole('button', { name: 'Show b' }).click();
  await reads('b: b');
  await page.getByRole('button', { name: 'Show a' }).click();
  await reads('a: a');
  watch.disconnect();
  expect(shown.filter((text) => /a: b|b: a/.test(text ?? ''))).toEqual([]);
  // Going back to `a` uses the address it has already, so there is no third request.
  expect(asked.signed).toEqual([['a'], ['b']]);

  setOwner('noor');
  await reads('a: nothing');
  asked.isOpen = false;
  await page.getByRole('button', { name: 'Show b' }).click();
  await reads('b: nothing');
  // The new account asks for `b` itself, although it was signed for the account before. The
  // refusal leaves nothing to show.
  expect(asked.signed).toEqual([['a'], ['b'], ['b']]);
  release();
});

it('shows photos as soon as there is a connection', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const asked = backend();
  asked.isAway = true;
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  const release = show(
    <>
      <Face who="kofi" />
      <Picture />
    </>,
  );
  await reads('kofi: no photo');
  await reads('a: nothing');
  asked.isAway = false;
  // The property is put back before the event, so that whoever reads it on hearing the event no
  // longer finds `false`.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await reads('kofi: kofi 1.jpg');
  await expect.element(page.getByText('a: a', { exact: true })).toBeVisible();
  release();
});
