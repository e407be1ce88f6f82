/*
 * Checks the GIPHY client in two ways: the address it builds and the answer it reads are tested as
 * plain functions, and the search runs against a stubbed `fetch`. The search keeps its random id
 * in a variable of its module, so `beforeEach` imports that module anew for each search test. The
 * order matters: reset the modules, mock the config, then import. A test that wants another config
 * repeats those three steps.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { config } from '@/platform/device/config';
import { giphyPage, giphyUrl } from './giphy';

const at = (file: string) => ({ url: `https://media.giphy.com/media/a/${file}.gif` });
const result = (n: number) => ({
  id: `a${n}`,
  images: { fixed_width: { width: 1, height: 1, ...at('m') }, fixed_width_still: at('s') },
});
const results = (count: number) => Array.from({ length: count }, (_, n) => result(n));

// Limits and offsets are pulled into range: 80 becomes 50, 0 becomes 1, and 6000 becomes 4999. In
// the third row the emoji takes two UTF-16 units, so 49 letters and the emoji make 51. The cut at
// 50 drops the whole emoji and not half of it.
it.each<[Partial<Parameters<typeof giphyUrl>[0]>, string]>([
  [{ query: ' \t ' }, 'gifs/trending?api_key=k&limit=24&offset=0&rating=pg-13&bundle=messaging_non_clips'],
  [{ query: ' two   cats ', limit: 80, offset: 6_000 }, 'gifs/search?api_key=k&q=two+cats&limit=50&offset=4999'],
  [
    { kind: 'stickers', query: `${'a'.repeat(49)}😀`, limit: 0 },
    `stickers/search?api_key=k&q=${'a'.repeat(49)}&limit=1&`,
  ],
  [{ session: 'abc1' }, '&random_id=abc1'],
])('asks for %o', (asked, part) => {
  expect(giphyUrl({ kind: 'gifs', key: 'k', ...asked })).toContain(part);
  // An id with a space in it doesn't pass `isGiphyId`, so the parameter is left out altogether.
  expect(giphyUrl({ kind: 'gifs', key: 'k', session: 'a b' })).not.toContain('random_id');
});

// In the first row 23 of 24 results can be read, yet the next page begins at 24, because
// unreadable ones count too. The third row has no total, but 4980 + 24 passes the last offset of
// 4999, so nothing follows.
it.each<[string, unknown, number, number, number | null]>([
  ['a page of which some can’t be shown', { data: [...results(23), { id: 'a99' }] }, 0, 23, 24],
  ['the last page', { data: results(6), pagination: { total_count: 30 } }, 24, 6, null],
  ['the last page that the service gives', { data: results(24) }, 4_980, 24, null],
  ['an empty page', { data: [], pagination: { total_count: 30 } }, 0, 0, null],
  ['nonsense', 'none', 0, 0, null],
])('reads %s', (_, body, offset, count, next) => {
  const page = giphyPage(body, offset);
  expect([page.items.length, page.next]).toEqual([count, next]);
});

describe('a search', () => {
  const asked = vi.fn<(address: string) => unknown>();
  const reports = vi.spyOn(console, 'error').mockReturnValue();
  let giphySearch: typeof import('./giphy').giphySearch;
  beforeEach(async () => {
    vi.resetModules();
    vi.stubGlobal('fetch', async (address: string) => {
      // When `asked` throws, this async function rejects, just as a request without an answer
      // does.
      const answer = asked(address.replace('https://api.giphy.com/v1/', ''));
      return answer instanceof Response ? answer : Response.json(answer);
    });
    // `doMock` isn't hoisted and holds only for later imports, so it has to come before the import
    // below. The spaces around the key show that it is trimmed.
    vi.doMock('@/platform/device/config', () => ({ config: { ...config, giphyApiKey: ' k ' } }));
    ({ giphySearch } = await import('./giphy'));
    asked
      .mockReset()
      .mockImplementation((address) =>
        address.startsWith('randomid') ? { data: { random_id: 'r1' } } : { data: results(1) },
      );
    reports.mockClear();
  });
  afterEach(() => void vi.unstubAllGlobals());

  it('asks for one random id in a run, and for another only when there was no answer', async () => {
    // The first request of all is the one for the id. The first two searches share that failure
    // and go without an id, the next two share a second request, and the fifth uses its answer
    // again: two requests for an id, three searches with it.
    asked.mockImplementationOnce(() => {
      throw new TypeError('fetch failed');
    });
    const search = () => giphySearch('gifs', 'cat');
    await Promise.all([search(), search()]);
    await Promise.all([search(), search()]);
    await search();
    const addresses = asked.mock.calls.flat();
    expect(addresses.filter((address) => address.startsWith('randomid?api_key=k'))).toHaveLength(2);
    expect(addresses.filter((address) => address.endsWith('&random_id=r1'))).toHaveLength(3);
  });

  it('fails quietly when it is refused, and is reported when there is no answer', async () => {
    asked.mockImplementation(() => new Response('', { status: 403 }));
    expect(await giphySearch('gifs', '')).toBe('failed');
    expect(reports).not.toHaveBeenCalled();
    // A good status with a body that isn't JSON makes `json()` throw, which leads to the report.
    // The refused id from before is kept as null, so only the search itself asks again.
    asked.mockImplementation(() => new Response('<html>'));
    expect(await giphySearch('gifs', '')).toBe('failed');
    expect(reports).toHaveBeenCalledOnce();
  });

  it('asks nobody anything without a key', async () => {
    vi.resetModules();
    vi.doMock('@/platform/device/config', () => ({ config: { ...config, giphyApiKey: ' ' } }));
    ({ giphySearch } = await import('./giphy'));
    expect(await giphySearch('gifs', 'cat')).toBe('not-set-up');
    expect(asked).not.toHaveBeenCalled();
  });
});
