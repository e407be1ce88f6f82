import type { Answer } from './http';

const NAMES: Record<string, string> = { localhost: '127.0.0.1', '127.0.0.1': 'localhost' };

/** This machine under its other name, which to a browser is another site; null where the server has but one. */
export function otherOrigin(origin: string): string | null {
  const address = new URL(origin);
  const name = NAMES[address.hostname];
  if (!name) return null;
  address.hostname = name;
  return address.origin;
}

/**
 * Becomes the text that the app around it sends first. What that text says runs as this page's own site, so it hears no
 * other page, also where a host leaves out the headers that say who may show it.
 */
export const frameFor = (app: string | null): string => `<!doctype html><title>Velmora</title><script>
addEventListener('message', ({ source, origin, data }) => {
  if (source !== parent || origin !== ${JSON.stringify(app)} || typeof data !== 'string') return;
  document.open();
  document.write(data);
  document.close();
});
</script>`;

/**
 * Becomes the page that the app sends it. So what the app writes itself has an origin, which players ask for, and not the
 * app's. Only the app, under the other name, may show it.
 */
export function framePage(origin: string): Answer | null {
  const app = otherOrigin(origin);
  if (app === null) return null;
  const headers = {
    'Content-Type': 'text/html; charset=utf-8',
    'Content-Security-Policy': `frame-ancestors ${app}`,
    'Cross-Origin-Embedder-Policy': 'credentialless',
    'Cross-Origin-Resource-Policy': 'cross-origin',
    'Cache-Control': 'no-cache',
  };
  return { status: 200, headers, body: frameFor(app) };
}
