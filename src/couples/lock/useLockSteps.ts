/*
 * Leads the user through setting, changing or taking off the lock as a small state machine.
 * Setting goes from new to repeat and perhaps to offerBio; changing or taking off starts at
 * confirm, where the old PIN or biometrics must come first. go() makes the moves and empties the
 * typed digits, while act() lets one slow action run at a time and turns a failure into a
 * sentence. The lock itself lives in the shared couplesLock store, so other screens see the result
 * too.
 */
import { useEffect, useRef, useState } from 'react';
import { report } from '@/backend/client/report';
import { screenReader } from '@/platform/keys/screenReader';
import { askBiometrics, canUseBiometrics, tryPin } from './lockDevice';
import { PIN_MAX, validPin } from './pin';
import { waitLeft, waitLine } from './tries';
import { couplesLock, useCouplesLock } from './useCouplesLock';

type Goal = 'on' | 'change';

/** How far the user has come with setting, changing or taking off the lock. */
export type LockStep =
  | { kind: 'idle' }
  | { kind: 'new'; goal: Goal }
  | { kind: 'repeat'; goal: Goal; first: string }
  | { kind: 'confirm'; for: 'off' | 'change' }
  | { kind: 'offerBio' };

/** Sets up the lock of the couple's room, step by step. */
export function useLockSteps(me: string) {
  const lock = useCouplesLock(me);
  const [step, setStep] = useState<LockStep>({ kind: 'idle' });
  const [digits, setDigits] = useState('');
  const [message, setMessage] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  const isRunning = useRef(false); // two presses can come before anything is drawn again
  const canUseBio = useCanUseBiometrics();

  // Digits never carry over to another step: what the user typed to confirm must not become the
  // start of a new PIN.
  function go(next: LockStep, words: string | null = null) {
    setStep(next);
    setDigits('');
    setMessage(words);
  }

  /** Runs one action at a time, and says the sentence when it fails. */
  async function act(where: string, sentence: string, action: () => Promise<void>): Promise<void> {
    // A second action is dropped, not queued. Its caller gets a promise that resolves as if all
    // were done, so success has to be noted inside the action.
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    try {
      await action();
    } catch (error) {
      report(error, where);
      setMessage(sentence);
    }
    // Reached after a failure as well, because the catch doesn't throw again; otherwise the keys
    // would stay dead.
    isRunning.current = false;
    setIsBusy(false);
  }

  const turnOff = () =>
    act('couplesLock.off', 'The lock is still on. Try again.', async () => {
      // The steps after this run only if the lock was really removed. On failure the user stays at
      // the confirm step with the sentence.
      await couplesLock.turnOff();
      screenReader.announce('The lock is off');
      go({ kind: 'idle' });
    });

  // Call this outside act(): turning off goes through act() itself and would be dropped while
  // another action runs.
  async function confirmed(what: 'off' | 'change'): Promise<void> {
    if (what === 'change') go({ kind: 'new', goal: 'change' });
    else await turnOff();
  }

  async function check(pin: string, what: 'off' | 'change'): Promise<void> {
    const { config } = lock;
    if (!config) return;
    // Set within the action and read after it. It stays false when tryPin throws, so a failed
    // check never counts as a right PIN.
    let isRight = false;
    await act('couplesLock.check', "We couldn't check your PIN. Try again.", async () => {
      const answer = await tryPin(config, pin);
      isRight = answer.ok;
      // A wrong PIN that completes a batch starts a wait, and then the line says how long it lasts
      // instead of just asking for another try.
      const left = answer.ok ? 0 : waitLeft(answer.tries, Date.now());
      if (!isRight) setMessage(left > 0 ? waitLine(left) : "That PIN didn't match. Try again.");
    });
    setDigits('');
    if (isRight) await confirmed(what);
  }

  // Tells whether the choice was saved, so that bioOn can stay at its step after a failure. It
  // doesn't go through act() and so doesn't mark the hook as busy.
  async function saveBio(bio: boolean, sentence: string): Promise<boolean> {
    try {
      await couplesLock.change({ bio });
      return true;
    } catch (error) {
      report(error, 'couplesLock.bio.save');
      setMessage(sentence);
      return false;
    }
  }

  return {
    lock,
    step,
    digits,
    message,
    isBusy,
    canUseBio,
    isValid: validPin(digits),
    cancel: () => go({ kind: 'idle' }),
    change: () => go({ kind: 'confirm', for: 'change' }),
    // Switching on begins with a new PIN. Switching off asks for proof only if the lock holds for
    // this user; otherwise it just leaves the step, as when setting up was given up halfway.
    toggle(on: boolean) {
      if (isRunning.current || !lock.ready) return;
      if (on) go({ kind: 'new', goal: 'on' });
      else go(lock.on ? { kind: 'confirm', for: 'off' } : { kind: 'idle' });
    },
    press(digit: string) {
      if (isRunning.current) return;
      setMessage(null);
      const isCheck = step.kind === 'confirm' && lock.config !== null;
      // When confirming, the record tells how long the PIN is, so a four-digit one is checked at
      // the fourth press without a button. A new PIN may grow to PIN_MAX.
      const most = (isCheck && lock.config?.record.length) || PIN_MAX;
      const typed = (digits + digit).slice(0, most);
      setDigits(typed);
      // The check gets typed, since digits still holds the value from the last drawing.
      if (isCheck && typed.length === most) void check(typed, step.for);
    },
    erase() {
      setMessage(null);
      setDigits(digits.slice(0, -1));
    },
    async next(): Promise<void> {
      if (step.kind === 'new') return go({ kind: 'repeat', goal: step.goal, first: digits });
      if (step.kind !== 'repeat') return;
      const { goal, first } = step;
      // The first PIN is dropped as well, because nobody can tell which of the two was mistyped.
      if (digits !== first) return go({ kind: 'new', goal }, "Those PINs didn't match. Choose one again.");
      await act('couplesLock.save', "The lock wasn't set. Try again.", async () => {
        // A changed PIN keeps the choice about biometrics; a newly set lock starts without it and
        // may offer it next.
        await couplesLock.turnOn(me, digits, goal === 'change' && Boolean(lock.config?.bio));
        screenReader.announce(goal === 'on' ? 'The lock is on' : 'PIN changed');
        go({ kind: goal === 'on' && canUseBio ? 'offerBio' : 'idle' });
      });
    },
    async confirmBio(): Promise<void> {
      if (step.kind === 'confirm' && (await askBiometrics("Confirm it's you"))) await confirmed(step.for);
    },
    async bioOn(): Promise<void> {
      const isProven = await askBiometrics('Use fingerprint or face for your couples room');
      // Whoever declines the prompt goes on to idle with the lock set by PIN alone. Only a failed
      // save keeps the offer open, with its message.
      if (isProven && !(await saveBio(true, "Fingerprint or face wasn't turned on. Try again."))) return;
      go({ kind: 'idle' });
    },
    bioOff: () => saveBio(false, 'Fingerprint or face is still on. Try again.'),
  };
}

function useCanUseBiometrics(): boolean {
  const [can, setCan] = useState(false);
  useEffect(() => {
    // An answer that comes after the screen has gone is dropped. Until one comes, biometrics count
    // as unavailable.
    let isCurrent = true;
    void canUseBiometrics().then((answer) => isCurrent && setCan(answer));
    return () => void (isCurrent = false);
  }, []);
  return can;
}
