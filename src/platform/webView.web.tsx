import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import type { WebPage, WebViewProps } from './webView.types';

/** Gives a page the way to post that it has on the phone. */
const BRIDGE = 'window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(String(text), "*") };';

/**
 * A frame in the page. Pages of our own work as on the phone, except that `firstScript` reaches no frames inside them.
 * Pages of our own site get it, and the way to post, only once they have loaded. With a page of another site a browser
 * lets nobody meddle: scripts don't run in it, and it is heard only when it posts to its parent by itself. `mayLoad` is
 * asked about the addresses that the app opens, not about links followed inside; `back` knows only those addresses too;
 * what fails to load stays unknown.
 */
export function WebView(props: WebViewProps) {
  const { ref, page, firstScript = '', loadedScript, onMessage, mayLoad, onLoaded, onHistory } = props;
  const { isPrivate = false, scrolls = true, nativeID, style } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const first = 'url' in page ? page.url : null;
  const [visits, setVisits] = useState<{ first: string | null; went: string[] }>({ first, went: [] });
  const went = visits.first === first ? visits.went : []; // another page starts another history
  const url = went.at(-1) ?? first;

  const mayGo = useEffectEvent((to: string) => mayLoad?.({ url: to, topFrame: true }) ?? true);
  useEffect(() => {
    if (url !== null && frame.current && mayGo(url)) frame.current.src = url;
  }, [url]);

  const heard = useEffectEvent(({ source, data, origin }: MessageEvent) => {
    if (source !== frame.current?.contentWindow || typeof data !== 'string') return;
    onMessage?.(data, 'html' in page && went.length === 0 ? page.base : origin);
  });
  useEffect(() => {
    window.addEventListener('message', heard);
    return () => window.removeEventListener('message', heard);
  }, []);

  const run = (script: string) => {
    const inside = documentOf(frame.current);
    const element = inside?.createElement('script');
    if (!element) return;
    element.textContent = script;
    inside?.documentElement.append(element);
    element.remove();
  };
  const visit = (next: string[]) => {
    setVisits({ first, went: next });
    onHistory?.(next.length > 0);
  };
  useImperativeHandle(ref, () => ({
    run,
    go: (to) => visit([...went, to]),
    back: () => visit(went.slice(0, -1)),
  }));

  const isOurs = url === null || new URL(url, location.href).origin === location.origin;
  return (
    <View nativeID={nativeID} style={style}>
      <iframe
        key={url}
        ref={frame}
        title="Web page"
        srcDoc={url === null ? inlinePage(page, firstScript) : undefined}
        // Pages of others load under this page's embedder policy only without their cookies.
        {...(isOurs && !isPrivate ? {} : { credentialless: '' })}
        sandbox="allow-scripts allow-same-origin allow-forms allow-presentation"
        allow="autoplay; fullscreen; encrypted-media"
        scrolling={scrolls ? 'auto' : 'no'}
        onLoad={({ currentTarget }) => {
          if (url !== null && !currentTarget.src) return; // the empty page before
          if (url !== null) run(`${BRIDGE}\n${firstScript}`);
          if (loadedScript) run(loadedScript);
          onLoaded?.();
        }}
        style={{ width: '100%', height: '100%', border: 0, colorScheme: 'normal' }}
      />
    </View>
  );
}

/** The scripts and the base come first, before anything that the page itself says may run. */
function inlinePage(page: WebPage, firstScript: string): string {
  if (!('html' in page)) return '';
  const script = `${BRIDGE}\n${firstScript}`.replaceAll('</script', '<\\/script');
  const base = page.base.replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return `<!doctype html><base href="${base}"><script>${script}</script>${page.html.replace(/^\s*<!doctype[^>]*>/i, '')}`;
}

function documentOf(frame: HTMLIFrameElement | null): Document | null {
  try {
    return frame?.contentDocument ?? null;
  } catch {
    return null; // a page of another site
  }
}
