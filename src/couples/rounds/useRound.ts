/*
 * Loads a round's answers, whether the partner is waiting, and the lines to choose from, and sends
 * the user's own answer. The same read runs when the phone is online again, when an answer is
 * announced and after a send. Its three requests fill their states independently of each other. A
 * shared counter lets only the newest read write, so reads may overlap in any order.
 */
import { useEffect, useRef, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { useFailure } from '@/backend/client/useFailure';
import { report, reported } from '@/backend/client/report';
import { isTaken } from '@/backend/data/missing';
import type { Json } from '@/backend/models/rows';
import { answer, type CoupleAnswer, onAnswer, partnerWaiting, readRound, roundLines } from '../data/answers';
import type { AskedRound } from './roundWords';

export type Given = { [field: string]: Json };

/** What the two have said in a round, as far as the user may see it. */
export function useRound(roomId: string, me: string, { round, deck, prompt }: AskedRound) {
  const [answers, setAnswers] = useState<CoupleAnswer[] | null>(null);
  const [partner, setPartner] = useState<'none' | 'answered' | 'skipped'>('none');
  const [lines, setLines] = useState<string[] | null>(null);
  const [isSending, setIsSending] = useState(false);
  const [error, setError] = useFailure();
  // The number of the newest read. A ref, as changing it must not render.
  const latest = useRef(0);

  async function read(): Promise<void> {
    const mine = ++latest.current; // a slow answer must not take back what a newer one has shown
    // Wraps a setter so that it does nothing once a newer read has begun. If read 2 starts while
    // read 1 is out, read 1 still finishes but sets nothing.
    const take =
      <Value>(set: (value: Value) => void) =>
      (value: Value) =>
        void (mine === latest.current && set(value));
    const failed = (failure: unknown) => {
      report(failure, 'couples.reveal.read');
      // Answers already shown stay. Only when there are none yet does null become an empty list,
      // which ends the loading.
      take(setAnswers)((held) => held ?? []);
    };
    const waiting = (rounds: Awaited<ReturnType<typeof partnerWaiting>>) => {
      const found = rounds.find((each) => each.round === round);
      take(setPartner)(found ? (found.skipped ? 'skipped' : 'answered') : 'none');
    };
    // Each request handles its own failure, so one that fails neither rejects the whole nor keeps
    // the others from showing. Only truths has lines to fetch.
    await Promise.all([
      readRound(roomId, round).then(take(setAnswers), failed),
      partnerWaiting(roomId).then(waiting, reported('couples.reveal.waiting')),
      deck === 'truths' && roundLines(roomId, round).then(take(setLines), reported('couples.reveal.lines')),
    ]);
  }
  useEffect(() => {
    const releases = [eachTimeOnline(read), onAnswer(roomId, () => void read())];
    return () => {
      // Makes every read still under way an old one, so that it can't write into the next round or
      // after unmounting.
      latest.current++;
      releases.forEach((release) => release());
    };
  }, [roomId, round]);

  /** Without an answer the round is skipped. */
  async function send(given?: Given): Promise<void> {
    setIsSending(true);
    setError(null);
    try {
      await answer(roomId, me, { round, deck, prompt, answer: given ?? {}, skipped: !given });
      await read();
    } catch (failure) {
      if (isTaken(failure)) {
        await read(); // it was stored, and only its reply was lost
      } else {
        report(failure, 'couples.reveal.answer');
        setError(humanError(failure, "Your answer didn't send. Try again."));
      }
    }
    // Comes after the new read, so the screen counts as sending until the stored answer had its
    // chance to show.
    setIsSending(false);
  }

  // mine is null both before the first read and when the user hasn't answered; loading tells the
  // two apart.
  return {
    /** Null until they have been read. */
    mine: answers && (answers.find(({ userId }) => userId === me) ?? null),
    theirs: answers?.find(({ userId }) => userId !== me),
    loading: answers === null,
    partner,
    lines,
    isSending,
    error,
    send,
  };
}
