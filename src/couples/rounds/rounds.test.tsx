/*
 * Drives the reveal screen in a browser against a faked backend, from giving an answer to the
 * verdict, and checks what was sent. The helper open mounts the screen, names the round in the
 * address and returns the list that the fake fills with posted answers. The fake's reads look at
 * that same list, so the partner's answer appears only after the user's own was posted. Each open
 * leaves its clean-up in release; a test that opens twice calls it in between, and afterEach calls
 * it at the end.
 */
import { RealtimeChannel } from '@supabase/supabase-js';
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { setOwner } from '@/backend/data/owner';
import { readDraft } from '@/rooms/drafts';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { firstAnswers } from '../data/firstAnswers';
import { roundKey } from '../data/rounds';
import { CoupleProvider } from '../room/CoupleProvider';
import { RevealScreen } from './RevealScreen';

/**
 * Does nothing at first, so that afterEach can call it even if a test fails before open has
 * mounted anything.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});
standStill();

const GONE = "This question isn't here any more.";
const us = circleOf(1, 'Us', 'couple');
const NOOR = idOf(2);
const person = { hex_tone: 'sage', role: 'member' };
const both = [
  { ...person, member_id: us.memberId, user_id: ME, display_name: 'Ines', is_self: true },
  { ...person, member_id: idOf(102), user_id: NOOR, display_name: 'Noor', is_self: false },
];

/** The backend keeps the partner's answer until the user has given theirs. */
async function open(round: string, theirs: object | null, lines: string[] | null = null, loseReply = false) {
  const sent: Record<string, unknown>[] = [];
  // What was said is spread last and wins over the defaults: { answer: { pick: 'you' } } keeps
  // skipped false and replaces only the empty answer.
  const row = (user_id: string, said: object) => ({ id: user_id, user_id, round, skipped: false, answer: {}, ...said });
  release = show(
    <PeopleStage
      rooms={[us]}
      answers={{
        constellation_members: () => both,
        // Tells that the partner has answered, but not what. The label "Noor picked one" rests on
        // this alone.
        couple_waiting: () => (theirs ? [{ round, skipped: false }] : []),
        couple_round_lines: () => lines,
        couple_answers({ method, body }) {
          const [mine] = sent;
          // Before anything is sent, mine is undefined and both entries drop out, which leaves an
          // empty list. Afterwards the user's row is there, and Noor's too if the test gave one.
          if (method === 'GET') return [mine && row(ME, mine), mine && theirs && row(NOOR, theirs)].filter(Boolean);
          // Kept before the reply can fail, so that with loseReply the answer is stored although
          // the request throws.
          sent.push(body);
          if (loseReply) throw new TypeError('Failed to fetch');
          return null;
        },
      }}
    >
      <CoupleProvider>
        <RevealScreen />
      </CoupleProvider>
    </PeopleStage>,
  );
  await words(GONE); // the address names no round yet
  router.setParams({ round });
  return sent;
}
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const words = (text: string | RegExp) => expect.element(page.getByText(text, { exact: true })).toBeVisible();

it('shows both answers and what comes of them, once both are there', async () => {
  // Noor's 'you' and the user's own 'me' both mean the user, so the two agree although the stored
  // picks differ.
  const sent = await open(roundKey.likely('l01'), { answer: { pick: 'you' } });
  await expect.element(button('Me. Noor picked one. Pick yours to see.')).toBeVisible();
  // elements() doesn't wait, so this has to come after the line above, which waits until the
  // partner's state is on screen.
  expect(page.getByText("won't see your answer").elements()).toEqual([]);
  await button('Me. Noor picked one. Pick yours to see.').click();
  await words('You agree.');
  await expect.element(button('Done')).toBeVisible();
  expect(sent).toMatchObject([{ deck: 'likely', prompt: 'l01', answer: { pick: 'me' }, skipped: false, user_id: ME }]);
});

it('goes on showing both answers when they cannot be read again', async () => {
  const joins: (() => void)[] = [];
  vi.spyOn(RealtimeChannel.prototype, 'subscribe').mockImplementation(function (this: RealtimeChannel, onStatus) {
    // Collects the status callbacks of the answers channel instead of joining it, so that the test
    // decides when the channel counts as subscribed. Returning this keeps the call chainable.
    if (this.topic.includes('answers:')) joins.push(() => onStatus?.('SUBSCRIBED' as Parameters<typeof onStatus>[0]));
    return this;
  });
  await open(roundKey.likely('l01'), { answer: { pick: 'you' } });
  await button('Me. Noor picked one. Pick yours to see.').click();
  await words('You agree.');
  // Set up only after the first verdict, so that the report awaited below can't come from an
  // earlier read.
  const reports = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await vi.waitFor(() => expect(joins).not.toEqual([]));
  for (const join of joins) join();
  // Waits for the failed read to be reported. Without this the last check could pass before the
  // second read had even ended.
  await vi.waitFor(() => expect(String(reports.mock.calls)).toContain('couples.reveal.read'));
  await words('You agree.');
});

it('asks for three lines and a lie, and lets the partner find it', async () => {
  const sent = await open(roundKey.truths(ME, 'x'), null);
  // Filled with spaces around each number; the check on what was sent expects them trimmed.
  for (const n of [1, 2, 3]) await page.getByLabelText(`Line ${n}`).fill(` ${n} `);
  await expect.element(button('Send')).toBeDisabled();
  // The second button, which is lie: 1, as lines count from 0. Until one is marked, Send stays
  // disabled.
  await button('Mark as the lie').nth(1).click();
  await button('Send').click();
  await words('Sent. Now Noor has to find the lie.');
  expect(sent[0]?.answer).toEqual({ lines: ['1', '2', '3'], lie: 1 });
  release();

  // The same deck from the other side. The lines come by themselves, without the lie, because the
  // partner's answer is held back until the user picks. Picking 'b' is index 1 and the lie is 2,
  // so the verdict names “c”.
  await open(roundKey.truths(NOOR, 'x'), { answer: { lines: ['a', 'b', 'c'], lie: 2 } }, ['a', 'b', 'c']);
  await words("Which of Noor's lines is the lie?");
  await button('b').click();
  await words('Not quite. The lie was “c”.');
});

it('keeps an answer that was begun, until it is given', async () => {
  setOwner(ME);
  const round = roundKey.daily('2027-01-03');
  await open(round, null);
  await page.getByLabelText('Your answer').fill('The lake at night');
  // Takes the first screen down, so that the text found after the second open can only come from
  // the stored draft and not from the field's own state.
  release();
  const sent = await open(round, null);
  await expect.element(page.getByLabelText('Your answer')).toHaveValue('The lake at night');
  await button('Send').click();
  await vi.waitFor(() => expect(sent).toMatchObject([{ answer: { text: 'The lake at night' } }]));
  // The draft has to be empty once the answer is out, or the field would be filled again at the
  // next visit.
  await vi.waitFor(async () => expect(await readDraft(`round:${round}`)).toBe(''));
});

it('notes for the one who answers first that the other answer is still to be seen, until it was', async () => {
  setOwner(ME);
  const round = roundKey.likely('l02');
  // Reads the stored notes anew at each call, so that waitFor can poll it.
  const isNoted = async () => (await firstAnswers(us.id)).has(round);
  await open(round, null);
  await button('Me').click();
  await words("Sent. Noor hasn't answered yet.");
  await vi.waitFor(async () => expect(await isNoted()).toBe(true));
  release();
  // A new open starts with an empty sent list, so the same round can be answered again, this time
  // with the partner's answer there to be revealed.
  await open(round, { answer: { pick: 'you' } });
  await button('Me. Noor picked one. Pick yours to see.').click();
  await words('You agree.');
  await vi.waitFor(async () => expect(await isNoted()).toBe(false));
});

it('skips for good, and opens nothing by it', async () => {
  const sent = await open(roundKey.rather('r10'), null);
  await button('Skip this one').click();
  await words('You skipped this one.');
  // A skip is posted as an answer too, only empty and marked as skipped.
  expect(sent).toMatchObject([{ answer: {}, skipped: true }]);
  await expect.element(button('Done')).not.toBeInTheDocument();
});

it('has no question for a key that it does not know, for trivia, or about somebody else', async () => {
  await open(roundKey.rather('r10'), null);
  // In turn: a deck that isn't asked here, a key without a deck, a known deck with an unknown
  // prompt, and a subject who is neither of the two.
  for (const round of [roundKey.trivia('food'), 'attic', 'rather:nothing', roundKey.truths(idOf(9), 'x')]) {
    await expect.element(button('Skip this one')).toBeVisible();
    router.setParams({ round });
    await expect.element(page.getByText(GONE)).toBeVisible();
    // Back to a good round after each key, so that the message has to go and appear anew;
    // otherwise one left over from the key before would pass.
    router.setParams({ round: roundKey.rather('r10') });
  }
});
