/*
 * Answers the requests for the local pages: a welcome page, the mails and the pushes, the latter
 * two also as JSON, and a stream of pushes. The visit function first checks who asks and under
 * which host, and only then looks the name up in a table of pages. The HTML and JSON forms draw on
 * the same two list functions, so they show the same entries. A null answer means that there is
 * nothing here under that name.
 */
import type { Visit } from '../gateway';
import type { Answer } from '../http';
import type { Ground } from '../service';
import { html, type Html } from './html';
import { page, PRIVATE, REFRESHING } from './layout';
import { listPushes } from './pushes';
import type { PushService } from './pushService';
import { listSamplePeople } from './samplePeople';
import { isFromHere, isOwnHost } from './visitors';

/** The pages under `/local`, for the people and tests that use this backend. */
export function createSite(ground: Ground, pushService: PushService, host: string, seed: string) {
  const mails = (to: string | null) => ground.mailbox.list(to ?? undefined);
  const pushes = (to: string | null) => listPushes(ground.db, to);
  // Keys are the rest of the path after its first part, and the argument is the query's "to". For
  // the lists it narrows down to one receiver, with null for everybody; for the stream it is the
  // page's token.
  const pages: Record<string, (to: string | null) => Promise<Answer | null>> = {
    '': async () => page('/local', 'Your own backend', await welcome(ground, seed)),
    // The script is added even when the list is empty, so the first mail shows up without a
    // reload.
    mail: async (to) => page('/local/mail', 'Mail', html`${mailList(await mails(to))}${REFRESHING}`),
    pushes: async (to) => page('/local/pushes', 'Pushes', html`${pushList(await pushes(to))}${REFRESHING}`),
    'mail.json': async (to) => ({ status: 200, headers: PRIVATE, body: await mails(to) }),
    'pushes.json': async (to) => ({ status: 200, headers: PRIVATE, body: await pushes(to) }),
    'pushes.stream': async (token) => {
      // A missing or empty token gives null, and so does listen before the migrations have brought
      // pushes.
      const body = token && (await pushService.listen(token));
      return body ? { status: 200, headers: { ...PRIVATE, 'Content-Type': 'text/event-stream' }, body } : null;
    },
  };

  return async function visit({ path, query, origin, headers, ip }: Visit): Promise<Answer | null> {
    // The parts local and mail.json give mail.json, and local alone gives the empty name of the
    // welcome page.
    const name = path.slice(1).join('/');
    // Whoever reads the codes signs in as anybody. A page gets its own pushes wherever it runs.
    if (name !== 'pushes.stream' && !isFromHere(ip, headers)) {
      return { status: 403, headers: PRIVATE, body: { message: 'These pages open only on the machine itself.' } };
    }
    // This check holds for the stream too, which the one above lets through.
    if (!isOwnHost(origin, host)) {
      const message = `These pages open only under an address in digits, such as ${ground.origin()}/local`;
      return { status: 403, headers: PRIVATE, body: { message } };
    }
    // Without hasOwn, a name such as constructor would be found on the object's prototype and
    // called as a page.
    return Object.hasOwn(pages, name) ? ((await pages[name]?.(query.get('to'))) ?? null) : null;
  };
}

/**
 * The table of sample people appears only if at least one of them still has the password from the
 * seed.
 */
async function welcome({ db, anonKey, origin }: Ground, seed: string): Promise<Html> {
  const people = await listSamplePeople(db, seed);
  const samples = html`<h2>Sample people</h2>
    <p>Sign in as one of them, or sign up with any address: its mail arrives here.</p>
    <table>
      <tr>
        <th>E-mail</th>
        <th>Password</th>
      </tr>
      ${people.map(
        ({ email, password }) =>
          html`<tr>
            <td><code>${email}</code></td>
            <td><code>${password}</code></td>
          </tr>`,
      )}
    </table>`;
  return html`<p>
      This process is everything that Velmora needs of a Supabase project: accounts, data, realtime, files and
      functions. Nothing leaves this machine, so e-mails and pushes can be read here.
    </p>
    <p>
      <a href="/">Open the app</a>, read the <a href="/local/mail">mail</a> or the <a href="/local/pushes">pushes</a>.
    </p>
    ${people.length > 0 ? samples : ''}
    <h2>For clients</h2>
    <table>
      <tr>
        <th>Address</th>
        <td><code>${origin()}</code></td>
      </tr>
      <tr>
        <th>Public key</th>
        <td><code>${anonKey}</code></td>
      </tr>
    </table>`;
}

/**
 * The attribute keeps the time as it was given, while the readable form uses the time zone of this
 * process.
 */
const time = (at: string) => html`<time datetime="${at}">${new Date(at).toLocaleString('en-GB')}</time>`;

/**
 * Texts from a mail are escaped by html as they go in, so markup in a subject shows as plain
 * characters. Mails without a code get no code paragraph.
 */
function mailList(mails: Awaited<ReturnType<Ground['mailbox']['list']>>): Html {
  if (mails.length === 0) return html`<p>No mail yet. Sign-in codes will show up here by themselves.</p>`;
  return html`${mails.map(
    ({ to, subject, text, code, at }) =>
      html`<article>
        <p class="soft">${to} · ${time(at)}</p>
        <p><b>${subject}</b></p>
        ${code === null ? '' : html`<p class="code">${code}</p>`}
        <pre>${text}</pre>
      </article>`,
  )}`;
}

/**
 * The data is printed as indented JSON, and pre keeps its line breaks.
 */
function pushList(pushes: Awaited<ReturnType<typeof listPushes>>): Html {
  if (pushes.length === 0) return html`<p>No pushes yet. What would wake a phone will show up here by itself.</p>`;
  return html`${pushes.map(
    ({ to, kind, data, at }) =>
      html`<article>
        <p class="soft">${to} · ${time(at)}</p>
        <p><b>${kind}</b></p>
        <pre>${JSON.stringify(data, null, 2)}</pre>
      </article>`,
  )}`;
}
