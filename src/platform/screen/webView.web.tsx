import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { config } from '../device/config';
import { uuid } from '../kept/random';
import type { WebPage, WebViewProps } from './webView.types';

/**
 * Gives a page the way to post that it has on the phone, and runs the scripts that the app sends it. What the page posts
 * carries the key, so that a page which a link led to can't speak for the one before.
 */
const bridge = (key: string) => `(() => {
  window.ReactNativeWebView = { postMessage: (text) => parent.postMessage({ key: '${key}', text: String(text) }, '*') };
  addEventListener('message', ({ source, data }) => {
    if (source !== parent || typeof data?.script !== 'string') return;
    const element = document.createElement('script');
    element.textContent = data.script;
    document.documentElement.append(element);
    element.remove();
  });
})();`;

/**
 * Whether a page of our own can stand under its base address. For that, the server there needs a page that becomes the
 * text it is sent.
 */
const standsApart = (page: WebPage) =>
  'html' in page && page.base === config.playerOrigin && page.base !== location.origin;

/**
 * A frame in the page. Pages of our own work as on the phone, except that `firstScript` reaches no frames inside them.
 * They may show things from outside, so they stand apart from the app, under an origin of their own or none: they reach
 * neither its storage nor its page. Pages of our own site get `firstScript`, and the way to post, only once they have loaded. With a page of
 * another site a browser lets nobody meddle: scripts don't run in it, and it is heard only when it posts to its parent by
 * itself. `mayLoad` is asked about the addresses that the app opens, not about links followed inside; `back` knows only
 * those addresses too; what fails to load stays unknown.
 */
export function WebView(props: WebViewProps) {
  const { ref, page, firstScript = '', loadedScript, onMessage, mayLoad, onLoaded, onHistory } = props;
  const { isPrivate = false, scrolls = true, nativeID, style } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  /** The frame that has got the text of its page. */
  const written = useRef<HTMLIFrameElement>(null);
  const [key] = useState(uuid);
  const first = 'url' in page ? page.url : null;
  const [visits, setVisits] = useState<{ first: string | null; went: string[] }>({ first, went: [] });
  const went = visits.first === first ? visits.went : []; // another page starts another history
  const url = went.at(-1) ?? first;

  // An address that is a script would run as the app.
  const mayGo = useEffectEvent(
    (to: string) => /^https?:/i.test(to) && (mayLoad?.({ url: to, topFrame: true }) ?? true),
  );
  useEffect(() => {
    if (url !== null && frame.current && mayGo(url)) frame.current.src = url;
  }, [url]);

  const heard = useEffectEvent(({ source, data, origin }: MessageEvent) => {
    if (source !== frame.current?.contentWindow) return;
    if (data?.key === key) onMessage?.(data.text, 'html' in page && url === null ? page.base : origin);
    else if (typeof data === 'string') onMessage?.(data, origin);
  });
  useEffect(() => {
    window.addEventListener('message', heard);
    return () => window.removeEventListener('message', heard);
  }, []);

  const run = (script: string) => frame.current?.contentWindow?.postMessage({ script }, '*');
  const visit = (next: string[]) => {
    setVisits({ first, went: next });
    onHistory?.(next.length > 0);
  };
  useImperativeHandle(ref, () => ({
    run,
    go: (to) => visit([...went, to]),
    back: () => visit(went.slice(0, -1)),
  }));

  const ofOurSite = url?.startsWith(`${location.origin}/`) ?? false;
  const apart = url === null && standsApart(page);
  const text = url === null ? inlinePage(page, `${bridge(key)}\n${firstScript}`) : undefined;
  return (
    <View nativeID={nativeID} style={style}>
      <iframe
        key={url ?? text}
        ref={frame}
        title="Web page"
        {...(apart && 'html' in page ? { src: `${page.base}/frame` } : { srcDoc: text })}
        // Under this page's embedder policy pages of others load only without their cookies, also inside our own.
        {...(ofOurSite && !isPrivate ? {} : { credentialless: '' })}
        sandbox={`allow-scripts allow-forms allow-presentation ${url === null && !apart ? '' : 'allow-same-origin'}`}
        allow="autoplay; fullscreen; encrypted-media"
        scrolling={scrolls ? 'auto' : 'no'}
        onLoad={({ currentTarget }) => {
          if (url !== null && !currentTarget.src) return; // the empty page before
          if (apart && written.current !== currentTarget) {
            written.current = currentTarget;
            return currentTarget.contentWindow?.postMessage(text, '*');
          }
          if (ofOurSite) runInside(currentTarget, `${bridge(key)}\n${firstScript}`);
          if (loadedScript) run(loadedScript);
          onLoaded?.();
        }}
        style={{ width: '100%', height: '100%', border: 0, colorScheme: 'normal' }}
      />
    </View>
  );
}

/** The script and the base come first, before anything that the page itself says may run. */
function inlinePage(page: WebPage, script: string): string {
  if (!('html' in page)) return '';
  const base = page.base.replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  const first = `<!doctype html><base href="${base}"><script>${script.replaceAll('</script', '<\\/script')}</script>`;
  return first + page.html.replace(/^\s*<!doctype[^>]*>/i, '');
}

function runInside(frame: HTMLIFrameElement, script: string): void {
  const element = frame.contentDocument?.createElement('script'); // none when a link has led to another site
  if (!element) return;
  element.textContent = script;
  frame.contentDocument?.documentElement.append(element);
  element.remove();
}
