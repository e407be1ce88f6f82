/*
 * Wraps content in the common frame of the local pages and gives it headers that keep it private.
 * The style and the refresh script are each used twice: once between their tags, and once as a
 * hash in the content policy, so the browser accepts these two inline blocks and no others. A page
 * that should stay current puts REFRESHING into its content, and the script then fetches the same
 * address again and swaps the main element when its markup differs.
 */
import { createHash } from 'node:crypto';
import type { Answer } from '../http';
import { Html, html } from './html';

/**
 * The hash in the policy is computed from this constant when the module loads, so the rules can be
 * edited freely here. A style attribute in a page's markup would be blocked, because the policy
 * allows only this block; add a class instead.
 */
const STYLE = `
:root { color-scheme: light dark; --ink: light-dark(#2b2426, #f1ebe8); --soft: light-dark(#756a6c, #a79c9d);
  --ground: light-dark(#f7f3ef, #141013); --card: light-dark(#fff, #1f1a1e); --line: light-dark(#e6ded8, #342c32);
  --accent: light-dark(#9c4a2f, #f0a98c); }
* { box-sizing: border-box; }
body { margin: 0; background: var(--ground); color: var(--ink); font: 16px/1.5 system-ui, sans-serif; }
header, main { max-width: 44rem; margin: 0 auto; padding: 0 1rem; }
header { display: flex; flex-wrap: wrap; gap: .25rem 1.25rem; align-items: baseline; padding-block: 1.5rem 1rem; }
header b { font-size: 1.1rem; margin-inline-end: auto; }
a { color: var(--accent); text-underline-offset: .2em; }
a[aria-current] { color: inherit; text-decoration: none; font-weight: 600; }
main { padding-bottom: 3rem; }
h1 { font-size: 1.6rem; line-height: 1.2; margin: 1rem 0 .5rem; }
h2 { font-size: 1.1rem; margin: 2rem 0 .5rem; }
article, table { background: var(--card); border: 1px solid var(--line); border-radius: .75rem; }
article { padding: 1rem; margin: .75rem 0; overflow-wrap: anywhere; }
article p { margin: .25rem 0; }
.soft { color: var(--soft); font-size: .875rem; }
.code { font: 600 1.75rem/1.3 ui-monospace, monospace; letter-spacing: .12em; user-select: all; }
pre { white-space: pre-wrap; margin: .5rem 0 0; font: .875rem/1.5 ui-monospace, monospace; }
table { width: 100%; border-spacing: 0; }
td, th { padding: .6rem 1rem; text-align: start; vertical-align: baseline; }
td { overflow-wrap: anywhere; }
tr + tr > * { border-top: 1px solid var(--line); }
code { font: .9em ui-monospace, monospace; user-select: all; }
`;

/** Shows what is new without a reload, so that neither the place on the page nor a selection is lost. */
const REFRESH = `
setInterval(async () => {
  if (document.hidden) return;
  const answer = await fetch(location.href).catch(() => null);
  if (!answer?.ok) return;
  const fresh = new DOMParser().parseFromString(await answer.text(), 'text/html').querySelector('main');
  const shown = document.querySelector('main');
  if (fresh && fresh.innerHTML !== shown.innerHTML) shown.replaceWith(fresh);
}, 2000);
`;

// The policy below names their content to the letter, so nothing may come between them and their tags.
const style = new Html(`<style>${STYLE}</style>`);
/** For pages that change while they are looked at. */
export const REFRESHING = new Html(`<script>${REFRESH}</script>`);
/**
 * Gives the form that a content policy expects for an inline block: the hash of the exact text
 * between the tags, line breaks included, in single quotes.
 */
const fingerprint = (text: string) => `'sha256-${createHash('sha256').update(text).digest('base64')}'`;

/** These pages show sign-in codes: nothing of theirs may be read or framed by a page from elsewhere. */
export const PRIVATE = {
  'Cache-Control': 'no-store',
  'Content-Security-Policy': `default-src 'none'; connect-src 'self'; style-src ${fingerprint(STYLE)}; script-src ${fingerprint(REFRESH)}; base-uri 'none'; form-action 'none'; frame-ancestors 'none'`,
  'Cross-Origin-Resource-Policy': 'same-origin',
  'Referrer-Policy': 'no-referrer',
  'X-Content-Type-Options': 'nosniff',
};

/**
 * The addresses must match what callers hand to page, letter for letter, or no link is marked as
 * the current one.
 */
const LINKS = [
  ['/local', 'Start'],
  ['/local/mail', 'Mail'],
  ['/local/pushes', 'Pushes'],
  ['/', 'App'],
] as const;

/**
 * The title is escaped, while content goes in as the markup it already is. Content with REFRESHING
 * should come out the same as long as nothing is new, since any difference replaces the main
 * element and loses a selection. The script lies inside that element, but the copy that DOMParser
 * brings along does not run, so the timers don't pile up.
 */
export function page(address: string, title: string, content: Html): Answer {
  const { markup } = html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>${title} · Velmora</title>
        ${style}
      </head>
      <body>
        <header>
          <b>Velmora</b>
          ${LINKS.map(([to, name]) => html`<a href="${to}" ${to === address ? html`aria-current="page"` : ''}>${name}</a>`)}
        </header>
        <main>
          <h1>${title}</h1>
          ${content}
        </main>
      </body>
    </html>`;
  return { status: 200, headers: { ...PRIVATE, 'Content-Type': 'text/html; charset=utf-8' }, body: markup };
}
