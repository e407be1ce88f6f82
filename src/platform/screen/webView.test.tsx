/*
 * Draws `WebView` into the document of a real browser, with frames that load and run their pages.
 * What a page posts is read from the `onMessage` mock, and which address is open from the `src` of
 * the iframe. Most waits are polls, because frames load and answer in their own time.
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
 * Drawn before it returns, so the ref and the iframe are there for the next line.
 */
const show = (element: React.ReactNode) => flushSync(() => root.render(element));
afterEach(() => {
  // React can't render into a root again once it is unmounted.
  root.unmount();
  root = createRoot(box);
});

const base = 'https://velmora.example';
/** Pages that stand apart get a process of their own, which a busy machine takes its time to start. */
const SLOW = 10_000;
/**
 * Inline scripts must stay allowed: `run` works by adding a script element to the page.
 */
const policy = `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'">`;

it('runs a page of our own under its base, with scripts and messages both ways', async () => {
  const onMessage = vi.fn<(text: string, from: string) => void>();
  const view = createRef<WebViewHandle>();
  const html = `<!doctype html><html><head>${policy}<script>
    const post = (text) => window.ReactNativeWebView.postMessage(text);
    post('page after ' + window.first + ' at ' + document.baseURI);
    window.command = (text) => post('did ' + text);
  </script></head><body>hello</body></html>`;
  // The closing tag inside `firstScript` would end its block too early if it weren't escaped.
  // Escaped, it is still a string of 9 characters when it runs, hence "page after 9".
  show(
    <WebView
      ref={view}
      page={{ html, base }}
      firstScript="window.first = '</script>'.length"
      loadedScript="post('loaded')"
      onMessage={onMessage}
    />,
  );
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalledWith('loaded', base), SLOW);
  // Posted while the page is still being parsed, so it comes before 'loaded'.
  expect(onMessage).toHaveBeenNthCalledWith(1, `page after 9 at ${base}/`, base);
  view.current?.run('command("play")');
  await vi.waitFor(() => expect(onMessage).toHaveBeenLastCalledWith('did play', base), SLOW);
});

// The frame has an opaque origin, so even its own `localStorage` throws, and `look` turns each
// throw into 'refused'.
it('keeps what a page of our own shows from outside away from the app', async () => {
  localStorage.setItem('velmora.session', 'token');
  const onMessage = vi.fn<(text: string, from: string) => void>();
  const html = `<script>
    const look = (read) => { try { return read(); } catch { return 'refused'; } };
    ReactNativeWebView.postMessage([
      look(() => localStorage.getItem('velmora.session')),
      look(() => parent.localStorage.getItem('velmora.session')),
      look(() => parent.document.title),
    ].join());
  </script>`;
  show(<WebView page={{ html, base }} onMessage={onMessage} />);
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalledWith('refused,refused,refused', base), SLOW);
});

it('does not take another page for ours after a link was followed', async () => {
  const onMessage = vi.fn<(text: string, from: string) => void>();
  // This page posts a plain string without the key. The window is the same as before the link, so
  // the key alone tells them apart, and the sender is given as 'null' instead of `base`. Below,
  // each `<` is written as an escape, or the inner closing tag would end the outer script.
  const other = `data:text/html,<script>parent.postMessage('I am yours', '*')</script>`;
  show(
    <WebView
      page={{ html: `<script>location.href = ${JSON.stringify(other).replaceAll('<', '\\x3c')}</script>`, base }}
      onMessage={onMessage}
    />,
  );
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalledWith('I am yours', 'null'), SLOW);
});

it('asks before it loads an address, and goes back over those it opened', async () => {
  const mayLoad = vi.fn<(request: { url: string }) => boolean>(({ url }) => !url.includes('forbidden'));
  const onHistory = vi.fn<(canGoBack: boolean) => void>();
  const view = createRef<WebViewHandle>();
  const address = (name: string) => `${location.origin}/${name}`;
  const shows = (url: string) => vi.waitFor(() => expect(box.querySelector('iframe')?.src).toBe(url));
  show(<WebView ref={view} page={{ url: address('one') }} mayLoad={mayLoad} onHistory={onHistory} />);
  await shows(address('one'));
  // The history is now ['two'], so there is a way back. `back` empties it, and the first address
  // shows again.
  flushSync(() => view.current?.go(address('two')));
  await shows(address('two'));
  expect(onHistory).toHaveBeenLastCalledWith(true);
  flushSync(() => view.current?.back());
  await shows(address('one'));
  expect(onHistory).toHaveBeenLastCalledWith(false);
  flushSync(() => view.current?.go(address('forbidden')));
  // A new address gets a new iframe, and a refused one never has its `src` set.
  await shows('');
  flushSync(() => view.current?.go('javascript:parent.document.title = "taken"'));
  // Nothing will happen that could be waited for, so a script gets a fixed time to show itself.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(document.title).not.toBe('taken');
});

it('loads pages of other sites without their cookies', async () => {
  show(<WebView page={{ url: 'https://other.example/' }} />);
  await vi.waitFor(() => expect(box.querySelector('iframe')?.hasAttribute('credentialless')).toBe(true));
});
