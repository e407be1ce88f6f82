/*
 * Lets friends act on the app and notes in the day what must be true afterwards. An act picks its
 * object by `part`, is pressed through `insist` or `unlessRefused`, and is handed to `begin`, so
 * that others go on beside it. Check-ins, answers, ticks, votes and pauses are noted after they
 * were confirmed; places are noted at once. Feelings and pauses of one person also wait for one
 * another in `turns`.
 */
import { CHECK_IN_ORDER, FLARE_ANSWERS } from '@/backend/models/checkIns';
import { GLOW_LABEL, type GlowKey } from '@/rooms/ledger/presence';
import type { Actor, Day } from './actors';
import type { App } from './app';

type Tools = {
  day: Day;
  /** Goes on beside everything else. */
  begin(work: Promise<unknown>, what: string): void;
  insist(one: Actor, work: (app: App) => Promise<unknown>): Promise<boolean>;
  words(one: Actor): string;
  /**
   * May answer undefined, as for an empty list, so each caller falls back to something or does
   * nothing.
   */
  at<T>(list: readonly T[], part: number): T | undefined;
  wait(ms: number): Promise<void>;
};

const DAYS_MS = 5 * 86_400_000;
/**
 * The app is asked for six hours, but `pause` ends it after `part` times a second: 0.25 makes 250
 * ms.
 */
const PAUSE_MS = 6 * 3_600_000;
const LONGEST_PAUSE_MS = 1_000;
const GLOWS = Object.keys(GLOW_LABEL) as GlowKey[];

/** What friends do beside writing: they say how they are, where, or nothing at all, ask one another, tick off and vote. */
export function companyOf({ day, begin, insist, words, at, wait }: Tools) {
  const { circle, party } = day.morning;
  /** A phone that was signed out from afar may not know yet that nothing of what it does counts. */
  const isOwn = (one: Actor) => one !== day.thief;
  const turns = new Map<Actor, Promise<unknown>>();

  /** Nobody sets a feeling while they pause, or two at once. */
  function inTurn(one: Actor, what: string, work: () => Promise<unknown>) {
    // Hangs the work on the last turn of the same person; others have turns of their own and don't
    // wait.
    const turn = (turns.get(one) ?? Promise.resolve()).then(work);
    turns.set(one, turn);
    begin(turn, `${one.name} ${what}`);
  }

  /** Presses until it is done, or the backend has said no. */
  async function unlessRefused(one: Actor, work: (app: App) => Promise<unknown>): Promise<boolean> {
    let isRefused = false;
    const isDone = await insist(one, (app) =>
      work(app).catch((error: Error) => {
        // A message such as "Failed to fetch" means that no answer came, so it is thrown on for
        // `insist` to deal with. Any other error is taken as the backend's no: it is swallowed,
        // which ends the pressing, and remembered, as `insist` would call it done.
        if (/fetch/.test(error.message)) throw error;
        isRefused = true;
      }),
    );
    return isDone && !isRefused;
  }

  return {
    move(one: Actor) {
      const [text, now] = [words(one), Date.now()];
      const left = day.places.findLast(({ by }) => by === one);
      // The old place ends at the very moment the new one begins, without a gap or an overlap.
      // Both are noted before the phone moves, so it can't report a place that the day doesn't
      // know.
      if (left) left.until = now;
      day.places.push({ text, by: one, from: now, until: Infinity });
      one.phone.moveTo(text);
    },

    feel(one: Actor, _: string, part: number) {
      const glow = at(GLOWS, part) ?? 'steady';
      async function feel() {
        // Unknown from here on, since a feeling may be stored although its answer got lost. It
        // stays null unless the app confirms it.
        day.feelings.set(one, null);
        const isSaid = await insist(one, (app) => app.setFeeling(glow, null, new Date(app.now().getTime() + DAYS_MS)));
        if (isSaid) day.feelings.set(one, glow);
      }
      if (isOwn(one)) inTurn(one, 'feels', feel);
    },

    pause(one: Actor, _: string, part: number) {
      async function rest() {
        const isDark = await insist(one, (app) => app.goDark(new Date(app.now().getTime() + PAUSE_MS), part < 0.5));
        // Taken after the pause was confirmed, and its end before `relight` is asked for, so the
        // noted span holds no moment in which the phone might rightly have told its place.
        const from = Date.now();
        await wait(part * LONGEST_PAUSE_MS);
        if (isDark) day.pauses.push({ by: one, from, until: Date.now() });
        // Asked for even if the pause was never confirmed, because it may have arrived all the
        // same. The turn ends after this, so the next feeling waits for it.
        while (!(await insist(one, (app) => app.relight()))) await wait(100);
      }
      if (isOwn(one)) inTurn(one, 'rests', rest);
    },

    ask(one: Actor, _: string, part: number) {
      const text = words(one);
      const others = Object.entries(circle.member).filter(([userId]) => userId !== one.person.id);
      const [userId, memberId = ''] = at(others, part) ?? [];
      // Made once, outside the repeated work, so that every try carries the same ids.
      const withId = one.app?.createIds();
      // Draws a second choice from the same number: 0.37 picks the person by 0.37 and the kind by
      // 0.7.
      const kind = at(CHECK_IN_ORDER, (part * 10) % 1) ?? 'home_safe';
      const asked = unlessRefused(one, async (app) => {
        const mine = circle.member[one.person.id] ?? '';
        const [result] = await app.sendFlares(
          circle.id,
          mine,
          kind,
          text,
          [{ memberId, name: 'them', userId }],
          withId,
        );
        // A result that isn't ok becomes an error, as `unlessRefused` tells a lost request from a
        // refusal by its message.
        if (!result?.ok) throw new Error(result?.message);
      });
      begin(
        asked.then((isAsked) => isAsked && day.kept.push({ text, by: one, table: 'messages' })),
        text,
      );
    },

    answer(one: Actor, _: string, part: number) {
      const mine = circle.member[one.person.id];
      const asked = one.app?.chats.get(circle.id)?.checkIns.state.get().answer ?? [];
      // Leaves questions to this member that are still open and whose kind has an answer to choose
      // from.
      const open = asked.filter(({ kind, toMember, answer }) => toMember === mine && !answer && FLARE_ANSWERS[kind][0]);
      const flare = at(open, part);
      if (!flare) return;
      const said = at(FLARE_ANSWERS[flare.kind], (part * 10) % 1) ?? '';
      const answered = unlessRefused(one, (app) => app.answerFlare(flare.id, flare.kind, said));
      begin(
        answered.then((isAnswered) => isAnswered && isOwn(one) && day.answered.add(flare.id)),
        `${one.name} answers`,
      );
    },

    tick(one: Actor, _: string, part: number) {
      const items = one.app?.chats.get(circle.id)?.lists.state.get().answer ?? [];
      const item = at(
        items.filter(({ doneAt }) => !doneAt),
        part,
      );
      if (item)
        begin(
          insist(one, (app) => app.setDone(item.id, true)).then(
            (isDone) => isDone && isOwn(one) && day.ticked.set(item.id, one),
          ),
          `${one.name} ticks`,
        );
    },

    vote(one: Actor, _: string, part: number) {
      const game = one.party;
      if (!game || game.status !== 'active') return;
      // Kept from before the pressing, so a repeated vote still names the round it was meant for,
      // even if the game has moved on.
      const { round } = game;
      const about = at(Object.keys(circle.member), part) ?? '';
      async function vote() {
        const isIn = await unlessRefused(one, (app) => app.mlVote(party, round, about));
        if (isIn) day.votes.push({ by: one, round, about });
      }
      begin(game.board[1] === 1 ? unlessRefused(one, (app) => app.mlNext(party)) : vote(), `${one.name} votes`);
    },
  };
}
