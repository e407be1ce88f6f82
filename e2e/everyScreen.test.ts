import { readdirSync } from 'node:fs';
import { expect } from 'vitest';
import { startBackend } from '../local/backend';
import { it as journey, type Person } from './world';

/** With the sample people, who have something on every screen. */
const it = journey.extend('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
  const backend = await startBackend({ app: 'dist/web', unpacked: true, seed: true });
  onCleanup(backend.close);
  return backend;
});

const CIRCLE = 'c1c1e001-0000-4000-8000-000000000000';
const COUPLE = 'c0ab1e01-0000-4000-8000-000000000000';
/** Ada's chat with Noor. */
const CHAT = 'd14ec001-0000-4000-8000-000000000000';

/** Games that wait for nothing but this. */
const GAMES: [procedure: string, args: object][] = [
  ...['tictactoe', 'connect4', 'ayo', 'trivia', 'truths', 'draw', 'dice', 'truthdare', 'bottle'].map(
    (kind): [string, object] => ['start_circle_game', { p_circle: CIRCLE, p_kind: kind }],
  ),
  ['start_blockade', { p_room: CIRCLE, p_four: false, p_walls: 10, p_timed: false }],
  ['start_most_likely', { p_circle: CIRCLE, p_deck: 'chaos' }],
  ['start_would_you_rather', { p_room: CIRCLE }],
  ['start_this_or_that', { p_room: CIRCLE, p_topic: 'food' }],
  ['start_hotcold', { p_room: CIRCLE, p_me_hides: true, p_radius: 500 }],
];

/** What an address names, where it isn't the circle. */
const NAMED: Record<string, string> = {
  'goal/[id]': 'select id from goals',
  'spark/[id]': `select s.id from sparks s join memberships m on m.id = s.author_member where m.user_id <> 'ada00001-0000-4000-8000-000000000000'`,
  'join-request/[id]': 'select id from private.join_requests',
  'person/[id]': `select id from memberships where constellation_id = '${CIRCLE}' and user_id = 'ada00002-0000-4000-8000-000000000000'`,
  'couples/play/[id]': `select id from circle_games where constellation_id = '${COUPLE}'`,
};
const ASKED: Record<string, string> = {
  'couples/reveal': `?round=daily:${new Date().toISOString().slice(0, 10)}`,
  'person/[id]': `?room=${CIRCLE}`,
};
/** Its words are kept from the browser's tabs and history. */
const SECRET = '/couples/secret';
const WORDS: Record<string, string> = {
  '[step]': '1',
  '[pack]': 'general',
  '[code]': 'ABCDEFGH',
  '[view]': 'schedule',
};

/** What opens over a screen, by the buttons that open it. */
const SHEETS: [path: string, ...buttons: (string | RegExp)[]][] = [
  ['/sky', /^Circle: /],
  ['/signals', 'More'],
  ['/couples', 'Games', 'Memories', 'Plans', 'More'],
  [`/thread/${CIRCLE}`, 'Attach a photo, video or document', 'Emoji, stickers and GIFs'],
  [`/chat-info/${CIRCLE}`, /^Disappearing messages/, /^Clear chat/],
];
/** Those that somebody comes to who isn't signed in. */
const OUTSIDE = ['/sign-up', '/email', '/legal'];

/** The addresses of all screens. */
async function addresses(idOf: (sql: string) => Promise<string>): Promise<string[]> {
  const files = (readdirSync('src/screens', { recursive: true }) as string[]).filter(
    (file) => !/(^|\/)[_+]/.test(file),
  );
  return Promise.all(
    files
      .filter((file) => file.endsWith('.tsx'))
      .map(async (file) => {
        const route = file.slice(0, -4).replace(/^\(shell\)\/|(^|\/)index$/g, '');
        const sql = NAMED[route];
        const id = sql ? await idOf(sql) : CIRCLE;
        return `/${route.replace(/\[\w+\]/, (name) => WORDS[name] ?? id)}${ASKED[route] ?? ''}`;
      }),
  );
}

/** Goes there without loading the app anew, and waits until the browser calls the screen by its name. */
async function visit({ page, lookAtStops }: Person, path: string) {
  await page.evaluate((to) => {
    if (location.pathname + location.search === to) return; // as after a screen that only leads there
    document.title = '';
    history.pushState({ id: to }, '', to);
    dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
  }, path);
  const title = path === SECRET ? /^Velmora$/ : /.+ · Velmora$/;
  await expect.poll(() => page.title(), { message: `the title of ${path}` }).toMatch(title);
  await page.waitForTimeout(300);
  await lookAtStops();
}

/** Goes there and looks at what the buttons open, which Escape closes. */
async function openSheets(person: Person, path: string, ...buttons: (string | RegExp)[]) {
  await visit(person, path);
  const { page, lookAtStops } = person;
  for (const name of buttons) {
    const tab = page.getByRole('tab', { name, exact: true });
    await page.getByRole('button', { name, exact: true }).or(tab).first().click();
    await page.waitForTimeout(500);
    await lookAtStops();
    await page.keyboard.press('Escape');
  }
}

/** One calls the other, and both look at the call as it rings and as it runs. */
async function callEachOther(one: Person, other: Person) {
  await other.page.goto('/signals');
  await visit(one, `/thread/${CHAT}`);
  await one.page.getByRole('button', { name: 'Voice call' }).click();
  const answer = other.page.getByRole('button', { name: 'Answer' });
  await answer.waitFor();
  await Promise.all([one.lookAtStops(), other.lookAtStops()]);
  await answer.click();
  await other.page.getByRole('button', { name: /^More: / }).click();
  await other.page.getByRole('dialog', { name: 'More' }).waitFor();
  await Promise.all([one.lookAtStops(), other.lookAtStops()]);
  await one.page.getByRole('button', { name: 'End call' }).click();
  await one.page.getByRole('textbox', { name: 'Message' }).waitFor();
}

/** What a page listens to at the moment. */
function listening({ page }: Person) {
  const topics = new Set<string>();
  page.on('websocket', (socket) => {
    topics.clear();
    socket.on('framesent', ({ payload }) => {
      const said: unknown = JSON.parse(String(payload));
      const { topic, event } = Array.isArray(said)
        ? { topic: said[2], event: said[3] }
        : (said as Record<string, string>);
      if (event === 'phx_join') topics.add(String(topic));
      if (event === 'phx_leave') topics.delete(String(topic));
    });
  });
  return topics;
}

async function leaveAndLook(person: Person) {
  await visit(person, '/you');
  await person.page.getByRole('button', { name: /^Sign out/ }).click();
  await person.page.waitForURL('**/welcome');
  for (const path of OUTSIDE) await visit(person, path);
}

it('gives every screen a title, leads keys to nothing that has no name or lies behind, and leaves none listening', async ({
  backend,
  invite,
}) => {
  const { db } = backend;
  /** One of the sample people, on a phone of their own. */
  async function enter(name: string) {
    const person = await invite(name);
    const sample = `select id from profiles where display_name = $2`;
    await db.query(`update auth.users set email = $1 where id = (${sample})`, [person.email, name]);
    await person.client.auth.signInWithPassword({ email: person.email, password: 'evening-light' });
    await person.signIn();
    return person;
  }
  const walkers = [await enter('Ada'), await enter('Ada'), await enter('Ada')] as const;
  const others = [await enter('Noor'), await enter('Sam')] as const;

  const waiting = await addresses(async (sql) => (await db.query<{ id: string }>(sql)).rows[0]?.id ?? 'none');
  for (const [procedure, args] of GAMES) {
    const { data: game, error } = await walkers[0].client.rpc(procedure, args);
    expect(error).toBeNull();
    for (const { client } of others) await client.rpc('join_circle_game', { p_game: game });
    await walkers[0].client.rpc('begin_circle_game', { p_game: game }); // a game of two has begun
    waiting.push(`/games/play/${game}`);
  }

  const sheets = [...SHEETS];
  await Promise.all(
    walkers.map(async (person) => {
      const topics = listening(person);
      await person.page.goto('/you');
      await expect.poll(() => person.page.title()).toBe('You · Velmora');
      const names = () => [...topics].map((topic) => topic.replace(/:\d+$/, '')).sort(); // some end in a count
      for (let path = waiting.shift(); path; path = waiting.shift()) await visit(person, path);
      for (let sheet = sheets.shift(); sheet; sheet = sheets.shift()) await openSheets(person, ...sheet);
      await visit(person, '/you');
      await person.page.waitForTimeout(1_000);
      const left = names();
      topics.clear();
      await person.page.reload();
      await expect.poll(names, { message: 'what a page listens to that was only opened' }).toEqual(left);
    }),
  );
  const [caller, leaver] = walkers;
  await Promise.all([callEachOther(caller, others[0]), leaveAndLook(leaver)]);
}, 400_000); // a busy machine takes its time for a hundred screens
