/*
 * Plays one seeded day of five simulated phones against a local backend and returns the faults
 * that are left in the evening. The day starts from a copy of prepared data, then takes 150 steps,
 * each an ordinary act or a trouble such as a lost network, with a few larger turns begun beside
 * them. Running work is tracked in `works`, and what the backend has to have kept is noted in the
 * shared `day`. In the evening the network turns reliable, the work has to settle, and phones,
 * backend and `day` are compared until they agree or time runs out.
 */
import { randomUUID } from 'node:crypto';
import { cp, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { seededRandom } from '@/seededRandom';
import { startBackend } from '../../local/backend';
import { asService, type Person } from '../../supabase/tests/kit';
import { type Actor, type Day, WORDS } from './actors';
import type { App } from './app';
import { callFaults, callingOf, disagreements, endCalls, ringsOf, talksOf } from './calling';
import { companyOf } from './company';
import { betrayals, differences } from './evening';
import type { Morning } from './morning';
import { createPhone } from './phone';

/**
 * With pauses of 0 to 59 ms between them, the steps take at most about nine seconds, so slow work
 * from one step overlaps many later ones.
 */
const STEPS = 150;
const LONGEST_PAUSE_MS = 60;
const AGAIN_MS = 150;
const PUSHES_EVERY_MS = 300;
/** How long everything has to be well again before what is still wrong counts. */
const RECOVERY_MS = 30_000;
const EMOJIS = ['❤️', '😂', '👍'];

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/**
 * Asks at least once, then every 200 ms. Running out of time is not an error here, so the caller
 * has to look again at what it waited for.
 */
async function until(isSo: () => boolean | Promise<boolean>, ms: number) {
  const end = Date.now() + ms;
  while (!(await isSo()) && Date.now() < end) await wait(200);
}

/** Lives through the day of this seed. Answers what is wrong in the evening, when everything has been well for a while. */
export async function liveThrough(seed: number, morning: Morning): Promise<string[]> {
  const { circle, couple, folk, stored } = morning;
  // All draws for the plan come from this one generator, so adding, dropping or reordering a call
  // of `chance` or `below` changes what an existing seed does.
  const chance = seededRandom(seed);
  const below = (count: number) => Math.floor(chance() * count);
  const data = join(morning.folder, `day-${seed}`);
  // The prepared folder is only copied, so each seed begins with the same data.
  await cp(join(morning.folder, 'morning'), data, { recursive: true });
  const backend = await startBackend({ data });
  // Kept for `restart`: the phones hold the address they were made with, so the backend has to
  // come back on the same port.
  const port = Number(new URL(backend.url).port);
  const faults: string[] = [];
  const works = new Map<Promise<unknown>, string>();
  let isEvening = false;
  let count = 0;

  // The thief is number 4 of four people, and 4 % 4 is 0, so he is Ada's person with a sign-in of
  // his own, `stored[4]`.
  function actor(at: number, name = folk[at]?.name ?? ''): Actor {
    const heard = new Set<string>();
    const hear = (text: string) => text.match(WORDS)?.forEach((words) => heard.add(words));
    const phone = createPhone({ ...morning, backend, chance: seededRandom(below(1e9)), hear, texts: stored[at] });
    // One phone in three starts with a wrong clock, by -1000 to 999 minutes, which is up to almost
    // 17 hours either way.
    if (below(3) === 0) phone.skew = (below(2_000) - 1_000) * 60_000;
    const person = folk[at % folk.length] as Person;
    return { name, person, phone, app: null, heard, pushed: [], game: null, party: null, secret: null };
  }
  const [ada, noor, sam, tom, thief] = [actor(0), actor(1), actor(2), actor(3), actor(4, 'Thief')];
  const all = [ada, noor, sam, tom, thief];
  // When each one was put out, in real milliseconds. Infinity means not yet, so that `at >
  // out.tom` is false for any message until then.
  const out = { thief: Infinity, tom: Infinity, noor: Infinity };
  const day: Day = {
    morning,
    backend,
    ada,
    noor,
    sam,
    tom,
    thief,
    said: [],
    kept: [],
    secrets: [],
    places: [],
    pauses: [],
    feelings: new Map(),
    ticked: new Map(),
    answered: new Set(),
    votes: [],
    out,
  };
  const isCouple = (one: Actor) => one === ada || one === noor;

  /** Goes on beside everything else. */
  function begin(work: Promise<unknown>, what = '') {
    // The entry goes when the work settles, whether it succeeded or failed. What still stands in
    // `works` late in the evening is reported by its name.
    const noted = work.finally(() => works.delete(noted));
    works.set(noted, what);
  }

  /** Opens the app with the circle's game, and for the couple theirs and the secret chat. */
  function open(one: Actor) {
    const app = (one.app = one.phone.open());
    const partner = one === ada ? noor : ada;
    one.secret = null;
    // Callbacks of a killed app may still come in. Comparing with `one.app` keeps them from
    // overwriting what the next app has shown.
    const isOpen = () => app === one.app;
    async function follow() {
      while (isOpen() && app.status() !== 'ready') await wait(20);
      if (!isOpen()) return;
      app.onCircleGame(morning.party, (game) => isOpen() && (one.party = game));
      if (!isCouple(one)) return;
      one.secret = app.openSecretChat(couple.id, { userId: partner.person.id, name: partner.name });
      app.onGame(morning.game, (game) => isOpen() && (one.game = game));
    }
    // The thief gets no `follow`: once signed out his app would not become ready, and the loop
    // would stay among the works for good.
    if (one !== thief) begin(follow(), `${one.name} opens the app`);
  }

  async function close(one: Actor, ms: number) {
    if (!one.app) return;
    // Cleared before the kill, so that a second `close` during the pause returns at once and
    // `insist` stops pressing.
    one.app = null;
    one.phone.kill();
    await wait(ms);
    open(one);
  }

  /** Presses again until it is done. False when the app has gone meanwhile, or the backend says no in the evening. */
  async function insist(one: Actor, work: (app: App) => Promise<unknown>): Promise<boolean> {
    const { app } = one;
    // Bound to the app that was there at the first press. After a restart the loop ends, as a
    // person would have to begin again.
    while (app && app === one.app && app.status() === 'ready') {
      try {
        // `ended` settles without a value, so a kill in the middle gives false, while finished
        // work gives true.
        return (await Promise.race([work(app).then(() => true), one.phone.ended()])) === true;
      } catch (error) {
        const { message } = error as Error;
        // By day any error is tried again, since the network is bad on purpose. In the evening
        // only a failed fetch or a wrong clock is, and any other refusal is a fault unless the
        // person has been put out.
        if (isEvening && !/fetch|bad_time/.test(message)) {
          // the next press knows how wrong the phone's clock is
          const isOut = one === thief || (one === tom && out.tom < Infinity);
          if (!isOut) faults.push(`${one.name} is told "${message}"`);
          return false;
        }
        await wait(AGAIN_MS);
      }
    }
    return false;
  }

  type Act = (one: Actor, roomId: string, part: number) => void;
  // The running number makes each text unique, so it can be found again in chats, pushes and
  // tables.
  const words = (one: Actor) => `${one.name} ${++count}`;
  const shown = (one: Actor, roomId: string) =>
    (one.app?.chats.get(roomId)?.thread.state.get().messages ?? []).filter(
      ({ kind, deletedAt }) => kind === 'text' && !deletedAt,
    );
  // Turns a part from 0 up to, but not including, 1 into an element: 0.5 of four is index 2. An
  // empty list gives undefined, which the callers have to expect.
  const at = <T>(list: readonly T[], part: number) => list[Math.floor(part * list.length)];

  const write: Act = (one, roomId, part) => {
    const text = words(one);
    // Below 0.3 the message is a reply, and `part * 3` spreads that range over the list again: 0.2
    // becomes 0.6, which is index 6 of ten messages.
    const replyTo = part < 0.3 ? at(shown(one, roomId), part * 3) : undefined;
    const id = one.app?.write(roomId, text, replyTo?.id);
    if (id) day.said.push({ id, text, by: one, room: roomId });
  };
  const react: Act = (one, roomId, part) => {
    const on = at(shown(one, roomId), part);
    // The later digits of `part` choose the emoji, so it doesn't hang on which message was chosen:
    // 0.4567 becomes 45.67, then 0.67, which is index 2 of three.
    if (on) one.app?.chats.get(roomId)?.reactions.react(on.id, at(EMOJIS, (part * 100) % 1) ?? '');
  };
  const erase: Act = (one, roomId, part) => {
    const mine = shown(one, roomId).filter(({ senderUserId }) => senderUserId === one.person.id);
    const gone = at(mine, part);
    if (gone) begin(insist(one, async (app) => app.chats.get(roomId)?.thread.eraseForEveryone(gone.id)));
  };
  /** What a form stores, under one id however often somebody presses. */
  const store =
    (table: string, save: (app: App, text: string, id: string) => Promise<unknown>): Act =>
    (one) => {
      // Drawn once, outside the repeated work. If a save succeeds and its answer is lost, the next
      // press carries the same id and text.
      const [text, id] = [words(one), randomUUID()];
      const saved = insist(one, (app) => save(app, text, id));
      begin(
        saved.then((isSaved) => isSaved && day.kept.push({ text, by: one, table })),
        text,
      );
    };
  const share: Act = (one) => {
    const text = words(one);
    const isShared = one.app?.shareMoment(circle.id, text, Object.values(circle.member));
    if (isShared) day.kept.push({ text, by: one, table: 'sparks' });
  };
  const play: Act = (one, _, part) => {
    // One of nine fields, 0 to 8. A refused move is ignored, because nobody looks first whether it
    // is their turn.
    const played = isCouple(one) && one.app?.playMove(morning.game, Math.floor(part * 9)).catch(() => {});
    begin(Promise.race([played, one.phone.ended()]), `${one.name} plays`); // whoever's turn it is
  };
  const whisper: Act = (one) => {
    const [text, { secret }] = [`Secret ${++count}`, one];
    if (secret?.state.get().status?.kind !== 'ready') return; // there is no field yet
    const kept = Promise.race([secret.write(text), one.phone.ended()]);
    // Only a confirmed write counts as a secret that must arrive. If the app was killed meanwhile,
    // nobody can say whether it was sent.
    begin(
      kept.then((isKept) => isKept === true && day.secrets.push(text)),
      text,
    );
  };
  const company = companyOf({ day, begin, insist, words, at, wait });
  const calling = callingOf({ day, begin });
  // One entry is drawn evenly, so naming an act again makes it likelier: `write` stands here four
  // times.
  const acts: Act[] = [
    ...Object.values(company),
    ...Object.values(calling),
    calling.pickUp,
    calling.pickUp,
    company.answer,
    company.vote,
    company.vote,
    write,
    write,
    write,
    write,
    react,
    react,
    erase,
    share,
    play,
    play,
    whisper,
    whisper,
    store('list_items', (app, text, id) => app.addItem(morning.list, text, id)),
    store('goal_contributions', (app, text, id) => app.addToGoal(morning.goal, 1, text, id)),
    store('events', (app, title, id) => app.makeEvent(circle.id, { id, title, at: new Date(Date.now() + 86_400_000) })),
  ];

  // Chosen by `part`, a quarter each: 0.3 is index 1, the restart of the app. Work that a trouble
  // interrupts goes on beside it.
  const troubles: ((one: Actor, ms: number) => Promise<void>)[] = [
    async ({ phone }, ms) => {
      phone.setOnline(false);
      await wait(ms);
      phone.setOnline(true);
    },
    (one, ms) => close(one, ms / 3),
    async ({ phone }, ms) => void (phone.skew += (ms - 750) * 10_000),
    async ({ phone }, ms) => {
      phone.setInFront(false);
      await wait(ms);
      phone.setInFront(true);
    },
  ];
  async function restart() {
    // Closed first, because the new backend takes over the same data and port. Whoever needs the
    // database has to read `day.backend` anew afterwards.
    await day.backend.close();
    day.backend = await startBackend({ data, port });
  }

  /** Somebody sees to it that another one is out, however often they have to press. */
  async function expel(who: keyof typeof out, by: Actor, work: (app: App) => Promise<unknown>) {
    // `insist` gives up when the app is killed or not ready, so this goes on with whichever app
    // the person has next.
    while (!(await insist(by, work))) await wait(AGAIN_MS);
    // Noted only after the backend has agreed. What was sent while the request ran therefore still
    // counts as allowed.
    out[who] = Date.now();
  }
  const blocked = async (app: App) => {
    // 23505 is the Postgres code for a unique violation. Any other error is passed on, so that
    // `insist` can press again.
    await app.blockPerson(noor.person.id).catch((error: { code?: string }) => {
      if (error.code !== '23505') throw error; // it was done before, and the answer lost
    });
  };
  // Drawn from twice the number of steps, Tom's and Noor's turns come on about half of the days:
  // 200 is never reached. When two draws are equal, the later entry replaces the earlier one.
  const turns = new Map([
    [below(STEPS), () => expel('thief', ada, (app) => app.endOtherSessions())],
    [below(STEPS * 2), () => expel('tom', ada, (app) => app.removeMember(circle.member[tom.person.id] ?? ''))],
    [below(STEPS * 2), () => expel('noor', sam, blocked)],
    [below(STEPS), restart],
  ]);

  let isOver = false;
  const [talks, rung]: [ReturnType<typeof talksOf>, ReturnType<typeof ringsOf>] = [[], []];
  async function deliver() {
    while (!isOver) {
      await wait(PUSHES_EVERY_MS);
      talks.push(...talksOf(day));
      rung.push(...ringsOf(day));
      // Made anew in each round, since `restart` swaps the backend. Claims that fail meanwhile
      // count as no pushes.
      const ask = asService(day.backend.db);
      const claimed = await ask<Push>('select * from claim_pushes()').catch(() => []);
      await ask('select finish_pushes($1, $2)', [claimed.map(({ id }) => id), []]).catch(() => {});
      for (const push of claimed) {
        const to = all.find(({ phone }) => phone.token === push.token);
        // Once the last words are deleted, a phone is told anew of those before, which take their place.
        const takesPlace = claimed.some(({ kind, token }) => kind === 'chat-clear' && token === push.token);
        const told = `${push.title} ${push.body}`.match(WORDS) ?? [];
        // `pushed` keeps doubles, because the evening looks there for texts told twice. Texts
        // repeated only to fill a deleted one's place are left out.
        to?.pushed.push(...told.filter((text) => !takesPlace || !to.pushed.includes(text)));
        if (push.title.endsWith('answered')) to?.pushed.push(`${push.title} ${push.tag}`);
        to?.phone.push(push);
      }
    }
  }
  const delivering = deliver();

  for (const one of all) open(one);
  await until(() => all.every(({ app }) => app && app.chats.size > 0), RECOVERY_MS);
  // The network turns bad only after all have loaded their rooms or the time for it has passed.
  for (const { phone } of all) phone.isLucky = false;
  for (let step = 0; step < STEPS; step++) {
    await wait(below(LONGEST_PAUSE_MS));
    // All four are drawn in each step, needed or not, before the step's kind is known.
    const [one, kind, part, ms] = [at(all, chance()) ?? ada, chance(), chance(), below(1_500)];
    const turn = turns.get(step);
    if (turn) begin(turn(), `turn ${step}`);
    const roomId = part > 0.7 && isCouple(one) ? couple.id : circle.id;
    if (kind < 0.1) begin(at(troubles, part)?.(one, ms) ?? wait(0), 'trouble');
    else at(acts, chance())?.(one, roomId, part);
  }

  // Set before the works are awaited: from here on, a refusal ends `insist` instead of being
  // repeated until time is up.
  isEvening = true;
  for (const { phone } of all) phone.isLucky = true;
  await until(() => works.size === 0, RECOVERY_MS);
  if (works.size > 0) faults.push(`Never done: ${[...works.values()].join()}.`);
  let left: string[] = [];
  // Calls are compared while they may still be running, before `endCalls` ends them for the last
  // comparison.
  await until(async () => (left = await disagreements(day)).length === 0, RECOVERY_MS);
  faults.push(...left);
  await endCalls(day);
  await until(async () => {
    for (const { app } of all) app?.retryMoments(); // none is sent during a pause, and its refusal may come late
    left = [...(await disagreements(day)), ...(await differences(day))];
    return left.length === 0;
  }, RECOVERY_MS);
  // Betrayals are looked for once, at the end. Unlike a difference, something told to the wrong
  // person can't come right by waiting.
  faults.push(...left, ...(await betrayals(day)), ...(await callFaults(day, talks, rung)));
  isOver = true;
  // The last round of deliveries still uses the database, so it has to finish before the backend
  // closes.
  await delivering;
  for (const { phone } of all) phone.kill();
  await day.backend.close();
  await rm(data, { recursive: true });
  return faults;
}

type Push = {
  id: string;
  token: string;
  kind: string;
  tag: string;
  title: string;
  body: string;
  data: Record<string, unknown>;
};
