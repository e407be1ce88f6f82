/*
 * Replaces the network, the GIPHY key and the photo picker, so that the panel can run without any
 * outside service. `fakeWorld` swaps `fetch` for one that answers by host and path and lets other
 * requests through to the one it found. It gives back a function that restores all three. Pictures
 * are loaded by the page and not through `fetch`, so they are handled apart, by a content policy
 * and an error listener that stay for the life of the page.
 */
import { config } from '@/platform/device/config';
import { picker } from '@/platform/pictures/picker';
import type { GiphyRef } from '../giphyRef';

/** What the page shows in place of every picture from elsewhere: one that grows darker from corner to corner. */
const PICTURE =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" preserveAspectRatio="none"><linearGradient id="a" x2="1" y2="1">' +
  '<stop stop-color="#f4b183"/><stop offset="1" stop-color="#7a3b69"/></linearGradient><path fill="url(#a)" d="M0 0h9v9H0z"/></svg>';

type World = {
  /** How many results a search has, or that it is refused, or that the answer never comes. */
  giphy?: number | 'refused' | 'silent' | 'off';
  /** The labels of the user's own stickers. */
  tray?: (string | null)[] | 'down';
};

/**
 * Every third one has no title, so that the case without a label turns up as well.
 */
export const gifOf = (n: number, width = 200, height = 150): GiphyRef => {
  const at = (file: string) => `https://media.giphy.com/media/${n}/${file}.webp`;
  return {
    id: `g${n}`,
    title: n % 3 ? `Cat ${n}` : null,
    width,
    height,
    urls: { still: at('s'), small: at('m'), full: at('l') },
  };
};

const resultOf = (n: number) => {
  const { id, title, urls } = gifOf(n);
  // The heights go round by number: 0 gives 150, 1 gives 90 and 2 gives 300, for columns of uneven
  // tiles.
  const small = { width: 200, height: [150, 90, 300][n % 3], url: urls.small };
  return {
    id,
    title,
    images: { fixed_width: small, fixed_width_still: { url: urls.still }, downsized: { url: urls.full } },
  };
};

/** Answers for the services and for the backend, until released. No picture is fetched from elsewhere. */
export function fakeWorld({ giphy = 24, tray = [] }: World = {}): () => void {
  // Kept for the release, and also for the requests that are passed on. In here the bare name
  // `fetch` means this one and not the fake.
  const { fetch } = globalThis;
  const { giphyApiKey } = config;
  const { fromLibrary } = picker;
  const rows =
    tray === 'down'
      ? []
      : tray.map((label, n) => ({
          id: `s${n}`,
          path: `ada/s${n}.webp`,
          shape: n % 2 ? 'square' : 'circle',
          label,
          created_at: '2026-01-01T00:00:00Z',
        }));
  // The shared object itself is changed, so code that reads the key at each call sees it without a
  // new import.
  config.giphyApiKey = giphy === 'off' ? null : 'key';
  picker.fromLibrary = async () => ({ status: 'picked', items: [{ kind: 'photo', uri: await drawnPhoto() }] });
  globalThis.fetch = async (to, init) => {
    // The base address is needed because a relative address alone can't be parsed.
    const { hostname, pathname, searchParams } = new URL(String(to instanceof Request ? to.url : to), location.href);
    if (hostname === 'fonts.gstatic.com') return new Response('', { status: 404 });
    if (hostname === 'api.giphy.com') {
      // Comes before the checks below, so an id is given even where searches are refused or stay
      // silent.
      if (pathname.endsWith('/randomid')) return Response.json({ data: { random_id: 'r1' } });
      if (giphy === 'silent') return new Promise(() => {});
      if (typeof giphy !== 'number') return new Response('', { status: 403 });
      const from = Number(searchParams.get('offset'));
      // With 30 results and an offset of 24, this gives the 6 from number 24 on. Past the end the
      // length is negative, which `Array.from` treats as 0.
      const data = Array.from({ length: Math.min(24, giphy - from) }, (_, n) => resultOf(from + n));
      return Response.json({ data, pagination: { total_count: giphy } });
    }
    if (pathname.includes('/object/sign/')) {
      // A POST asks for signed addresses, one for each path. Any other method is taken as fetching
      // the picture itself and gets the drawn photo.
      if (init?.method !== 'POST') return new Response(await (await fetch(await drawnPhoto())).blob());
      const { paths } = JSON.parse(String(init.body));
      return Response.json(paths.map((path: string) => ({ path, signedURL: `/object/sign/stickers/${path}?token=a` })));
    }
    if (pathname.endsWith('/sticker_tray')) {
      // Thrown and not answered, since `fetch` rejects with a `TypeError` when there is no
      // connection.
      if (tray === 'down') throw new TypeError('Failed to fetch');
      return Response.json(rows);
    }
    return fetch(to, init);
  };
  keepPicturesHere();
  return () => {
    globalThis.fetch = fetch;
    config.giphyApiKey = giphyApiKey;
    picker.fromLibrary = fromLibrary;
  };
}

/**
 * A content policy can't be taken back once the page has it, so one is added for the page however
 * many worlds are made.
 */
let isClosed = false;

function keepPicturesHere() {
  if (isClosed) return;
  isClosed = true;
  const rule = document.createElement('meta');
  rule.httpEquiv = 'Content-Security-Policy';
  // Pictures from other hosts are blocked before any request and fire an error event, which the
  // listener below relies on.
  rule.content = "img-src 'self' data: blob:";
  document.head.append(rule);
  const show = (event: Event) => {
    const { target } = event;
    // The replacement is a data address, so it doesn't pass this check and can't set off a loop.
    if (!(target instanceof HTMLImageElement && target.src.startsWith('https:'))) return;
    event.stopPropagation(); // the app would hide a picture that failed
    target.src = `data:image/svg+xml,${encodeURIComponent(PICTURE)}`;
  };
  // Error events of pictures don't bubble. Only the capture phase brings them to the document, and
  // it does so before the picture's own handlers run.
  document.addEventListener('error', show, true);
}

async function drawnPhoto(): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 300 });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no canvas');
  // 15 stripes of 20 pixels fill the width of 300, each with its own hue.
  for (let at = 0; at < 300; at += 20) {
    context.fillStyle = `hsl(${at} 60% 60%)`;
    context.fillRect(at, 0, 20, 300);
  }
  return canvas.toDataURL();
}
