import type { Plugin } from 'vite';
import { frameFor } from '../local/framePage.ts';

type Settings = { host?: unknown; androidPackage?: string; androidCertSha256?: unknown };

/**
 * Without the first two a page may not use shared memory, which SQLite in the browser needs. The captcha's own frame loads
 * only without them: told twice, the second counts as not told.
 */
const headers = (app: string | null) => `/*
  Cross-Origin-Opener-Policy: same-origin
  Cross-Origin-Embedder-Policy: credentialless
/turnstile/*
  Cross-Origin-Embedder-Policy: unsafe-none
/frame/*
  Cross-Origin-Resource-Policy: cross-origin
  Content-Security-Policy: frame-ancestors ${app ?? `'none'`}
/assets/*
  Cache-Control: public, max-age=31536000, immutable
`;

/** Leads to where the app shows what a web site has under an address of its own. */
const leadTo = (path: string) => `<!doctype html>
<meta charset="utf-8">
<meta http-equiv="refresh" content="0; url=${path}">
<title>Velmora</title>
<a href="${path}">Velmora</a>
`;

/** Has the captcha service make sure that a person is there, and tells the app around it what comes of that. */
const TURNSTILE = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Are you a person?</title>
<style>body { margin: 0; display: grid; place-items: center }</style>
<div id="w"></div>
<script>
  const asked = new URLSearchParams(location.search);
  const tell = (type, token) => window.ReactNativeWebView?.postMessage(JSON.stringify({ type, token }));
  function ready() {
    turnstile.render('#w', {
      sitekey: asked.get('sitekey'),
      theme: asked.get('theme') === 'dark' ? 'dark' : 'light',
      appearance: 'interaction-only',
      callback: (token) => tell('token', token),
      'expired-callback': () => tell('expired'),
      'error-callback': () => tell('error'),
      'before-interactive-callback': () => tell('interactive'),
    });
  }
</script>
<script src="https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit&onload=ready" defer></script>
`;

/** The pages that a web site has beside the app, as files that any static host serves. */
export function sitePages({ host, androidPackage, androidCertSha256 }: Settings): Record<string, string> {
  const phones = {
    relation: ['delegate_permission/common.handle_all_urls'],
    target: {
      namespace: 'android_app',
      package_name: androidPackage,
      sha256_cert_fingerprints: String(androidCertSha256)
        .split(',')
        .map((print) => print.trim()),
    },
  };
  const app = typeof host === 'string' ? new URL(`https://${host}`).origin : null;
  return {
    'privacy/index.html': leadTo('/legal'),
    'terms/index.html': leadTo('/legal'),
    'reset/index.html': leadTo('/email'),
    'turnstile/index.html': TURNSTILE,
    _headers: headers(app),
    'frame/index.html': frameFor(app),
    ...(androidCertSha256 ? { '.well-known/assetlinks.json': JSON.stringify([phones], null, 2) } : {}),
  };
}

export const site = (settings: Settings): Plugin => ({
  name: 'site',
  enforce: 'post',
  generateBundle(_options, bundle) {
    const app = bundle['index.html'];
    // The app's own addresses have no files. A host that finds none shows this one, and the app finds its way.
    const all = { ...sitePages(settings), ...(app?.type === 'asset' && { '404.html': String(app.source) }) };
    for (const [fileName, source] of Object.entries(all)) this.emitFile({ type: 'asset', fileName, source });
  },
});
