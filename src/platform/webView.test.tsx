/*
 * Draws the web view into a real document and watches its iframe and its callbacks. All tests
 * share one box, and the root on it is replaced after each, so no frame or listener lives on into
 * the next. Frames load and post in their own time, so results are waited for, while drawing and
 * navigation are flushed at once.
 */
import { createRef } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, it, vi } from 'vitest';
import { WebView } from './webView';
import type { WebViewHandle } from './webView.types';

const box = document.body.appendChild(document.createElement('div'));
let root = createRoot(box);
/**
 * Synchronous, so that the handle is in its ref when this returns.
 */
const show = (element: React.ReactNode) => flushSync(() => root.render(element));
afterEach(() => {
  root.unmount();
  // An unmounted root can't render again.
  root = createRoot(box);
});

const base = 'https://velmora.example';
/**
 * Allows inline scripts and nothing else, so whatever the view adds to the page has to work
 * inline.
 */
const policy = `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'">`;

it('runs a page of our own under its base, with scripts and messages both ways', async () => {
  const onMessage = vi.fn<(text: string, from: string) => void>();
  const view = createRef<WebViewHandle>();
  // The page posts as soon as its head is read, which works only if the bridge, `first` and the
  // base came before it.
  const html = `<!doctype html><html><head>${policy}<script>
    const post = (text) => window.ReactNativeWebView.postMessage(text);
    post('page after ' + window.first + ' at ' + document.baseURI);
    window.command = (text) => post('did ' + text);
  </script></head><body>hello</body></html>`;
  show(
    <WebView
      ref={view}
      page={{ html, base }}
      firstScript="window.first = '</script>'.length"
      loadedScript="post('loaded')"
      onMessage={onMessage}
    />,
  );
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalledWith('loaded', base));
  // `'</script>'` has 9 characters, so the 9 shows that the tag neither ended the first script
  // early nor was changed by escaping. `baseURI` adds a slash, while the sender's address stays as
  // it was passed in.
  expect(onMessage).toHaveBeenNthCalledWith(1, `page after 9 at ${base}/`, base);
  view.current?.run('command("play")');
  await vi.waitFor(() => expect(onMessage).toHaveBeenLastCalledWith('did play', base));
});

it('asks before it loads an address, and goes back over those it opened', async () => {
  const mayLoad = vi.fn<(request: { url: string }) => boolean>(({ url }) => !url.includes('forbidden'));
  const onHistory = vi.fn<(canGoBack: boolean) => void>();
  const view = createRef<WebViewHandle>();
  const address = (name: string) => `${location.origin}/${name}`;
  const shows = (url: string) => vi.waitFor(() => expect(box.querySelector('iframe')?.src).toBe(url));
  show(<WebView ref={view} page={{ url: address('one') }} mayLoad={mayLoad} onHistory={onHistory} />);
  await shows(address('one'));
  flushSync(() => view.current?.go(address('two')));
  await shows(address('two'));
  // One address was opened on top of the first page, so there is one step back; after it none is
  // left.
  expect(onHistory).toHaveBeenLastCalledWith(true);
  flushSync(() => view.current?.back());
  await shows(address('one'));
  expect(onHistory).toHaveBeenLastCalledWith(false);
  flushSync(() => view.current?.go(address('forbidden')));
  // The frame made for a refused address gets no `src`, and the property then reads as an empty
  // string.
  await shows('');
});

it('loads pages of other sites without their cookies', async () => {
  show(<WebView page={{ url: 'https://other.example/' }} />);
  // Checks the attribute alone, not what the browser makes of it.
  await vi.waitFor(() => expect(box.querySelector('iframe')?.hasAttribute('credentialless')).toBe(true));
});
