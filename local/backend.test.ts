/*
 * Tests a whole backend through HTTP, raw sockets and its database handle. One instance is started
 * before the tests and shared by them, so the mails, users and pushes that one test leaves are
 * still there for the next. Order matters: the flood of broken requests ends by counting the mail
 * to bo that the first test delivered. Tests that need other options start instances of their own.
 * Two helpers at the bottom speak plain TCP, for requests that fetch would refuse to send or would
 * put right.
 */
import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { connect } from 'node:net';
import { hostname, networkInterfaces, tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { people } from '../supabase/tests/kit';
import { startBackend, type Backend } from './backend';
import { seed } from './database/seed';
import { isFromHere } from './site/visitors';
import { startUpkeep } from './upkeep';

let backend: Backend;
// Without options the port is any free one and the data goes when the backend closes, so runs side
// by side don't meet.
beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

const page = async (path: string) => (await fetch(backend.url + path)).text();
const json = async (path: string) => (await fetch(backend.url + path)).json() as Promise<unknown>;

it('shows mails, newest first, and escapes what they say', async () => {
  for (const code of ['111111', '222222']) {
    await backend.mailbox.deliver({ to: 'Ada@example.com', subject: '<b>Code</b>', text: `It is ${code}`, code });
  }
  await backend.mailbox.deliver({ to: 'bo@example.com', subject: 'Hello', text: 'Hello', code: null });
  // The mail went to `Ada@` and is asked for as `ada@`: the filter ignores case, while the answer
  // keeps the address as it was written. 222222 was delivered last and so comes first.
  expect(await json('/local/mail.json?to=ada@example.com')).toEqual([
    { to: 'Ada@example.com', subject: '<b>Code</b>', text: 'It is 222222', code: '222222', at: expect.any(String) },
    expect.objectContaining({ code: '111111' }),
  ]);
  const shown = await page('/local/mail');
  expect(shown).toContain('&#60;b&#62;Code');
  expect(shown).not.toContain('<b>Code');
});

it('names the sample people as long as their password is the one that it tells', async () => {
  await seed(backend.db, fileURLToPath(new URL('../supabase/seed.sql', import.meta.url)));
  // Once the stored password is overwritten, the one that the page tells no longer fits noor, who
  // must vanish from the list while ada stays.
  await backend.db.exec(`update auth.users set encrypted_password = '' where email = 'noor@velmora.test'`);
  const shown = await page('/local');
  expect(shown).toContain('ada@velmora.test');
  expect(shown).toContain('evening-light');
  expect(shown).not.toContain('noor@velmora.test');
});

it('shows the pushes of everybody, newest first, or of one person', async () => {
  const [ada, bo] = await people(backend.db, 'Ada', 'Bo');
  // Within one statement now() is the same for both rows, so `dead_at` can't tell which is newer.
  // The call is inserted last and is expected first.
  await backend.db.query(
    `insert into private.push_outbox (user_id, kind, data, dead_at) values
      ($1, 'message', '{"line": "<script>"}', now()), ($2, 'call', '{}', now())`,
    [ada.id, bo.id],
  );
  const all = (await json('/local/pushes.json')) as object[];
  expect(all.slice(0, 2)).toMatchObject([{ kind: 'call' }, { kind: 'message' }]);
  // The id is sent in upper case and still has to find the row, whose id comes back as it was
  // stored.
  expect(await json(`/local/pushes.json?to=${ada.id.toUpperCase()}`)).toEqual([
    { to: ada.id, kind: 'message', data: { line: '<script>' }, at: expect.any(String) },
  ]);
  // The page has a script element of its own, so this looks for the tag right after the quote that
  // opens the JSON string.
  expect(await page('/local/pushes')).not.toContain('"<script>');
});

it('runs its own script and style on these pages, and no others', async () => {
  const answer = await fetch(`${backend.url}/local/mail`);
  const policy = answer.headers.get('content-security-policy');
  // `[^]` also matches line breaks, and `\1` makes the closing tag the same as the opening one.
  const own = [...(await answer.text()).matchAll(/<(script|style)>([^]*?)<\/\1>/g)];
  expect(own).toHaveLength(2);
  for (const [, kind, text = ''] of own) {
    // A browser runs inline code under such a policy only if the hash fits the exact text between
    // the tags, so one changed space would stop it.
    expect(policy).toContain(`${kind}-src 'sha256-${createHash('sha256').update(text).digest('base64')}'`);
  }
});

it('shows these pages to nobody who came under a foreign name', async () => {
  const port = Number(new URL(backend.url).port);
  // The answer begins with `HTTP/1.1 200`, so characters 9 to 11 are the status. It goes through
  // `raw` because the Host header has to be chosen freely.
  const statusFor = async (host: string) =>
    (await raw(port, `GET /local/mail.json HTTP/1.1\r\nHost: ${host}\r\nConnection: close\r\n\r\n`)).slice(9, 12);
  for (const host of [`localhost:${port}`, `[::1]:${port}`, '192.168.7.7:80', '[fe80::7]', `${hostname()}:${port}`]) {
    expect([host, await statusFor(host)]).toEqual([host, '200']);
  }
  expect(await statusFor('a!b.evil.example')).toBe('400'); // browsers do look such names up
  // The last two begin with a name that is accepted, so comparing only the beginning would let
  // them in.
  for (const host of ['evil.example', `evil.example:${port}`, '127.0.0.1.evil.example', 'localhost.evil.example']) {
    expect([host, await statusFor(host)]).toEqual([host, '403']);
  }
  const answer = await fetch(`${backend.url}/local/mail.json`, { headers: { Origin: 'https://evil.example' } });
  expect(answer.headers.get('access-control-allow-origin')).toBeNull();
});

it('shows codes and sample people to this machine alone', async () => {
  // The connection itself comes from this machine, but the header tells of a visitor further away,
  // and that has to decide.
  const behindProxy = { 'X-Forwarded-For': '203.0.113.7' };
  for (const path of ['/local', '/local/mail.json', '/local/pushes']) {
    expect([path, (await fetch(backend.url + path, { headers: behindProxy })).status]).toEqual([path, 403]);
  }
  // Addresses of this machine in its networks count as here too, not just the loopback ones.
  const own = Object.values(networkInterfaces()).flatMap((faces) => faces?.map(({ address }) => address) ?? []);
  const cases: [ip: string, headers: Record<string, string>, isFromHere: boolean][] = [
    ['127.0.0.1', {}, true],
    ['::1', {}, true],
    ...own.map((ip): [string, Record<string, string>, boolean] => [ip, {}, true]),
    ['203.0.113.7', {}, false],
    ['127.0.0.1', { forwarded: 'for=203.0.113.7' }, false],
  ];
  for (const [ip, headers, isHere] of cases) expect([ip, isFromHere(ip, headers)]).toEqual([ip, isHere]);

  const folder = mkdtempSync(join(tmpdir(), 'velmora-open-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  // Listening on all interfaces makes the backend skip the seed even though it is asked for, hence
  // no users.
  const open = await startBackend({ host: '0.0.0.0', seed: true });
  expect((await open.db.query('select from auth.users')).rows).toEqual([]);
  await open.close();
  // Sample people get into the folder while only this machine can connect. Opening the same folder
  // to the network afterwards has to fail.
  await (await startBackend({ data: folder, seed: true })).close();
  await expect(startBackend({ data: folder, host: '0.0.0.0' })).rejects.toThrow('a password that everybody knows');
}, 60_000);

it('answers a thousand broken requests and goes on', async () => {
  const port = Number(new URL(backend.url).port);
  // Ends after a header line, not after the blank line that closes the headers, so each request
  // can add headers of its own.
  const head = `Host: x\r\napikey: ${backend.anonKey}\r\n`;
  const upgrade = `Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: `;
  const broken: [string, RegExp][] = [
    ['\x16\x03\x01\x02\x00\x01\x00\x01\xfc\x03\x03', /^HTTP\/1.1 400 /], // a browser that expects TLS
    ['GET\r\n\r\n', /^HTTP\/1.1 400 /],
    ['BREW /pot HTTP/1.1\r\n\r\n', /^HTTP\/1.1 400 /],
    ['GET / HTTP/9.9\r\nHost: x\r\n\r\n', /^HTTP\/1.1 (400|505) /],
    ['GET /rest/v1/x HTTP/1.1\r\n\r\n', /^HTTP\/1.1 400 /], // no host
    [`GET /rest/v1/x HTTP/1.1\r\nHost: x\r\nX-Long: ${'a'.repeat(100_000)}\r\n\r\n`, /^HTTP\/1.1 431 /],
    [`GET /rest/v1/x HTTP/1.1\r\nHost: x\r\nno colon\r\n\r\n`, /^HTTP\/1.1 400 /],
    [`GET /storage/v1/object/%ff%zz HTTP/1.1\r\n${head}\r\n`, /^HTTP\/1.1 400 /],
    [`GET //evil.example/..%2f..%2fetc/passwd.txt HTTP/1.1\r\n${head}\r\n`, /^HTTP\/1.1 404 /],
    [`CONNECT evil.example:443 HTTP/1.1\r\n${head}\r\n`, /^HTTP\/1.1 405 /],
    [`DELETE / HTTP/1.1\r\n${head}\r\n`, /^HTTP\/1.1 405 /],
    [
      `POST /auth/v1/token?grant_type=password HTTP/1.1\r\n${head}Content-Length: 9\r\n\r\n{"email":`,
      /^HTTP\/1.1 400 /,
    ],
    [`POST /rest/v1/rpc/x HTTP/1.1\r\n${head}Transfer-Encoding: chunked\r\n\r\nzz\r\n`, /^HTTP\/1.1 400 /],
    [`POST /rest/v1/x HTTP/1.1\r\n${head}Content-Length: 5\r\nContent-Length: 6\r\n\r\nhello`, /^HTTP\/1.1 400 /],
    [`POST /storage/v1/object/media/x HTTP/1.1\r\n${head}Content-Length: 900\r\n\r\nshort`, /^$|^HTTP\/1.1 4/], // cut off
    [`GET /rest/v1/x HTTP/1.1\r\n${head}${upgrade}x\r\n\r\n`, /^HTTP\/1.1 404 /],
    [`GET /realtime/v1/websocket HTTP/1.1\r\nHost: x\r\n${upgrade}x\r\n\r\n`, /^HTTP\/1.1 401 /],
    [`GET /realtime/v1/websocket HTTP/1.1\r\n${head}${upgrade}\r\n\r\n`, /^HTTP\/1.1 4/],
    [
      `GET /realtime/v1/websocket HTTP/1.1\r\n${head}${upgrade}dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n\xff\xff\xff`,
      /^HTTP\/1.1 [14]/,
    ],
    [`GET / HTTP/1.1\r\n${head}Connection: Upgrade\r\nUpgrade: h2c\r\n\r\n`, /^HTTP\/1.1 400 /],
    ['', /^$/],
  ];
  // These stop in the middle of the Host header and stay open during all rounds, so waiting for
  // them must not hold up the others. Without the error listener a reset would end the test
  // process.
  const halfOpen = Array.from({ length: 50 }, () => connect(port, '127.0.0.1').on('error', () => {}));
  for (const socket of halfOpen) socket.write('GET / HTTP/1.1\r\nHost: ');
  let answers: string[] = [];
  // 21 requests in 50 rounds make 1,050. Only the answers of the last round are kept, which shows
  // that the earlier ones did no lasting harm.
  for (let round = 0; round < 50; round++) answers = await Promise.all(broken.map(([bytes]) => raw(port, bytes)));
  expect(answers).toEqual(broken.map(([, due]) => expect.stringMatching(due)));
  // The delays let the reset fall at different moments of the handling.
  for (const ms of [0, 5, 20]) await Promise.all(broken.map(([bytes]) => breakOff(port, bytes, ms)));
  const answer = await fetch(`${backend.url}/auth/v1/health`, { headers: { apikey: backend.anonKey } });
  expect(answer.status).toBeLessThan(500);
  expect(await json('/local/mail.json?to=bo@example.com')).toHaveLength(1);
  for (const socket of halfOpen) socket.destroy();
}, 60_000);

it('sweeps once there is something to sweep with, also after a part that fails', async () => {
  const failures: string[] = [];
  // Upkeep now runs every 5 ms without finding its function. The failures compared at the end must
  // not mention that.
  await backend.db.exec('alter function public.sweep_parts() rename to later');
  const stop = startUpkeep(backend.db, (message) => failures.push(message), 5);
  await new Promise((resolve) => setTimeout(resolve, 50));
  // The rename comes last, so the table and both functions are there when sweeping begins.
  await backend.db.exec(`create table public.swept (n int);
    create function private.sweep_broken() returns void language sql as 'select 1 / 0';
    create function private.sweep_whole() returns void language sql security definer as 'insert into public.swept values (1)';
    alter function public.later() rename to sweep_parts;`);
  // More than one row shows that rounds repeat and that the failing part doesn't keep the other
  // from running.
  await expect.poll(async () => (await backend.db.query('select from public.swept')).rows.length).toBeGreaterThan(1);
  await stop();
  // The broken part may fail many times; the set reduces its messages to one.
  expect(new Set(failures)).toEqual(new Set(['sweep_broken failed']));
});

it('says that a port is taken, and leaves nothing behind', async () => {
  const { port } = new URL(backend.url);
  // The port is claimed before a folder or database is made, so this start fails with nothing to
  // release.
  await expect(startBackend({ port: Number(port) })).rejects.toThrow(`Port ${port} is taken`);
});

/** Sends bytes and hangs up without a word, as a phone does that leaves the network. */
function breakOff(port: number, bytes: string, afterMs: number): Promise<void> {
  return new Promise((resolve) => {
    const socket = connect(port, '127.0.0.1', () => {
      socket.write(bytes, 'latin1');
      setTimeout(() => socket.resetAndDestroy(), afterMs);
    });
    // Close follows an error as well, so the promise resolves either way and never rejects.
    socket.on('error', () => {}).on('close', () => resolve());
  });
}

/** Sends bytes and resolves to what comes back, until the other side hangs up or stays silent. */
function raw(port: number, bytes: string): Promise<string> {
  return new Promise((resolve) => {
    let answer = '';
    // `end` closes only the sending side, so the answer can still arrive. In latin1 each character
    // is one byte; as UTF-8, `\xff` would become two.
    const socket = connect(port, '127.0.0.1', () => socket.end(bytes, 'latin1'));
    // A socket timeout only reports silence. Destroying the socket brings the close that resolves
    // with what has come so far, perhaps nothing.
    socket.setTimeout(2_000, () => socket.destroy());
    socket.on('data', (part) => {
      answer += part.toString('latin1');
    });
    socket.on('error', () => {});
    socket.on('close', () => resolve(answer));
  });
}
