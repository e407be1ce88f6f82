/*
 * Asks for the PIN, a finger or a face, and opens the room through couplesLock. Each digit goes
 * through press, which submits by itself at full length; a wrong answer brings a new count of
 * tries, and useWait turns that count into a wait during which the pad is disabled. LockScreen
 * switches between this entry and the card for a forgotten PIN. That card signs the user out first
 * and settles the lock afterwards, and this order has to stay.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { report, reported } from '@/backend/client/report';
import { currentStay } from '@/backend/data/owner';
import { signInId } from '@/backend/models/signInId';
import { counted } from '@/counted';
import { Enter } from '@/design/motion/Enter';
import { useAwake } from '@/design/motion/useAwake';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker, SplitHeadline } from '@/design/type/headings';
import { screenReader } from '@/platform/keys/screenReader';
import { RoomButton, TextAction } from '../kit/buttons';
import { RoomCard } from '../kit/cards';
import { useCouplesInk } from '../kit/couplesInk';
import { CentredHeader } from '../kit/headers';
import { RoomScreen } from '../kit/RoomScreen';
import { askBiometrics, type LockConfig, readTries, tryPin } from './lockDevice';
import { PinDots, PinPad } from './PinPad';
import { type LockTries, NO_TRIES, triesLeft, waitLeft, waitLine } from './tries';
import { couplesLock } from './useCouplesLock';

/** Stands in place of the couple's room until the user has opened it. */
export function LockScreen({ config }: { config: LockConfig }) {
  const [hasForgotten, setHasForgotten] = useState(false);
  // Kept here and not in EnterPin, which unmounts while the forgotten card is shown. Otherwise
  // coming back from that card would bring up the biometric prompt again.
  const [hasAsked, setHasAsked] = useState(false);
  const { bottom } = useSafeAreaInsets();
  // The key changes with hasForgotten, so Enter is mounted anew and each of the two contents makes
  // its own entrance.
  return (
    <RoomScreen>
      <CentredHeader title="Couples" />
      <ElasticScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.body, { paddingBottom: bottom + space.g18 }]}
      >
        <Enter key={String(hasForgotten)} style={styles.column}>
          {hasForgotten ? (
            <Forgotten onKeep={() => setHasForgotten(false)} />
          ) : (
            <EnterPin
              config={config}
              asks={config.bio && !hasAsked}
              onAsk={() => setHasAsked(true)}
              onForget={() => setHasForgotten(true)}
            />
          )}
        </Enter>
      </ElasticScrollView>
    </RoomScreen>
  );
}

type PinProps = {
  config: LockConfig;
  /** For a finger or a face, by itself. */
  asks: boolean;
  onAsk: () => void;
  onForget: () => void;
};

function EnterPin({ config, asks, onAsk, onForget }: PinProps) {
  const { kicker, leave } = useCouplesInk();
  const { muted } = useDev2();
  const { tries, setTries, wait } = useWait();
  const [digits, setDigits] = useState('');
  const [isWrong, setIsWrong] = useState(false);
  const [isTrying, setIsTrying] = useState(false);
  const isBusy = useRef(false); // two presses can come before anything is drawn again
  const { length } = config.record;

  async function askForFinger() {
    // A check that isn't passed ends here and leaves the PIN entry as it was. After a passed one,
    // tries becomes null, which ends the wait and disables the pad while the room opens.
    if (!(await askBiometrics('Unlock your couples room'))) return;
    setTries(null);
    couplesLock.unlockRoom();
  }
  // Other screens may cover a locked room, and a phone refuses, or crashes, when it is asked behind another app.
  const isAwake = useAwake();
  // The tries must be known first: until then useWait gives a wait of 0, which would look like
  // leave to ask.
  const asksNow = asks && isAwake && tries !== null;
  // The ask is marked as used even when a wait stops it, so the prompt doesn't pop up by itself
  // once the wait has run out; the pad's button is there for that. Marking it makes asksNow false,
  // and the effect's next run returns at once.
  useEffect(() => {
    if (!asksNow) return;
    onAsk();
    if (wait === 0) void askForFinger();
  }, [asksNow]);

  // An error from tryPin is reported and adds no try on screen. In each case the digits are then
  // cleared and the pad is let go, so an entry never stays stuck as busy.
  async function submit(pin: string) {
    isBusy.current = true;
    setIsTrying(true);
    try {
      const answer = await tryPin(config, pin);
      if (answer.ok) couplesLock.unlockRoom();
      else {
        setTries(answer.tries);
        setIsWrong(true);
        // Worked out from the answer, because the wait in this closure is still the one from
        // before the try.
        const left = waitLeft(answer.tries, Date.now());
        if (left > 0) screenReader.announce(waitLine(left)); // once: the line itself changes by the second
      }
    } catch (error) {
      report(error, 'couplesLock.try');
    }
    setDigits('');
    setIsTrying(false);
    isBusy.current = false;
  }

  function press(digit: string) {
    if (isBusy.current || wait > 0) return;
    // With a length of 4, "123" and a pressed "4" give "1234", which is sent at once without a
    // confirm key. The slice keeps the entry from growing past the length.
    const typed = (digits + digit).slice(0, length);
    setIsWrong(false);
    setDigits(typed);
    if (typed.length === length) void submit(typed);
  }

  // The message isn't live during a wait, or a screen reader would read out each second; submit
  // announces the wait once instead. The biometric button is also left out until the wait is over.
  return (
    <>
      <Kicker color={kicker} style={styles.centred}>
        Couples room
      </Kicker>
      <SplitHeadline lead="Enter" tail="your PIN" size={30} center />
      <PinDots count={digits.length} of={length} error={isWrong} checking={isTrying} />
      <DText
        s="body.sm"
        tabular
        color={isWrong || wait > 0 ? leave : muted}
        aria-live={wait > 0 ? 'off' : 'polite'}
        style={[styles.centred, styles.message]}
      >
        {messageOf(wait, isWrong, tries)}
      </DText>
      <PinPad
        disabled={isTrying || wait > 0 || tries === null}
        onDigit={press}
        onDelete={() => {
          // Deleting takes the error away too, since the message was about the PIN before. On an
          // empty entry the slice gives an empty string again.
          setIsWrong(false);
          setDigits(digits.slice(0, -1));
        }}
        onBiometrics={config.bio && wait === 0 ? () => void askForFinger() : undefined}
      />
      <TextAction label="Forgot your PIN?" onPress={onForget} />
    </>
  );
}

/**
 * The wait goes before all else, then the wrong PIN. With 3 tries left the text only says to try
 * again; from 2 down it gives the number. When there is nothing to say, a single space stands in
 * for the text.
 */
function messageOf(wait: number, isWrong: boolean, tries: LockTries | null): string {
  if (wait > 0) return waitLine(wait);
  if (!isWrong || !tries) return ' ';
  const left = triesLeft(tries);
  if (left > 2) return "That PIN didn't match. Try again.";
  return `That PIN didn't match. ${counted(left, 'try', 'tries')} left before a wait.`;
}

/** The wrong PINs so far, null until they are known, and the wait that they call for, which runs down by the second. */
function useWait() {
  // The tries and the moment they are measured against are kept as one value, so the wait is
  // always worked out from a matching pair.
  const [held, setHeld] = useState<{ tries: LockTries; now: number } | null>(null);
  const setTries = (tries: LockTries | null) => setHeld(tries && { tries, now: Date.now() });
  const wait = held ? waitLeft(held.tries, held.now) : 0;
  const isWaiting = wait > 0;

  // The flag keeps a read that ends after unmounting from setting state. A failed read is reported
  // and taken as NO_TRIES, because with tries left at null the pad would stay disabled.
  useEffect(() => {
    let isCurrent = true;
    const take = (tries: LockTries) => void (isCurrent && setTries(tries));
    readTries().then(take, (error) => {
      report(error, 'couplesLock.tries.read');
      take(NO_TRIES);
    });
    return () => void (isCurrent = false);
  }, []);
  // Depends on whether there is a wait and not on its length, so one interval serves the whole
  // wait instead of being made again each second. Each beat reads the clock, so a late beat
  // doesn't stretch the wait, and the interval is cleared when it reaches 0.
  useEffect(() => {
    if (!isWaiting) return;
    const beat = setInterval(() => setHeld((last) => last && { ...last, now: Date.now() }), 1000);
    return () => clearInterval(beat);
  }, [isWaiting]);

  return { tries: held?.tries ?? null, setTries, wait };
}

export function Forgotten({ onKeep }: { onKeep: () => void }) {
  const { kicker } = useCouplesInk();
  const { body } = useDev2();
  const { session, signOut } = useAuth();
  const [isLeaving, setIsLeaving] = useState(false);

  // Each step catches and reports its own failure, so the next one still runs and the buttons are
  // enabled again at the end.
  async function forget() {
    setIsLeaving(true);
    // Taken before signing out, because it is asked afterwards whether that stay still holds. If
    // it does, the sign-out didn't go through: the ending noted above is taken back and the lock
    // stays on. If it doesn't, the lock is turned off.
    const stay = currentStay();
    const reportForgot = reported('couplesLock.forgot');
    // The app may be closed before the session has ended. Then the lock goes with the next sign-in.
    if (session) await couplesLock.change({ endsWith: signInId(session.access_token) }).catch(reportForgot);
    // The secret chat is on this phone alone, and nothing of the room is to be deleted.
    await signOut({ keepsPhone: true }).catch(reportForgot);
    // only then: whoever holds the phone would be in if the lock went and the account stayed
    const change = stay.isHere() ? couplesLock.change({ endsWith: undefined }) : couplesLock.turnOff();
    await change.catch(reportForgot);
    setIsLeaving(false);
  }

  // Both actions are disabled while signing out, so it can't be started twice and the card can't
  // be left halfway.
  return (
    <RoomCard r={22} style={styles.card}>
      <Kicker color={kicker}>Forgot your PIN?</Kicker>
      <DText s="body.sm" color={body}>
        Sign out, then sign back in with your account password. That takes the lock off this phone, and you can set a
        new PIN in room settings. Nothing in your couples room is deleted.
      </DText>
      <View>
        <RoomButton
          label={isLeaving ? 'Signing out…' : 'Sign out'}
          busy={isLeaving}
          disabled={isLeaving}
          onPress={() => void forget()}
        />
        <TextAction label="Keep trying" disabled={isLeaving} onPress={onKeep} />
      </View>
    </RoomCard>
  );
}

/**
 * The body grows to the full height, so short content is centred and tall content scrolls. The
 * message keeps a minimum height, so the pad below doesn't move when a line appears.
 */
const styles = StyleSheet.create({
  body: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: space.gutter },
  column: { gap: space.g18 },
  centred: { textAlign: 'center' },
  message: { minHeight: space.g18 },
  card: { gap: space.g12 },
});
