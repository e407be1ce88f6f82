/*
 * Draws the settings of the couples room lock and keeps no lock state of its own: the config, the
 * current step, the typed digits and the message all come from a single useLockSteps call. The
 * kind of the step decides what is shown. Idle with the lock on gives the rows for biometrics and
 * a new PIN, offerBio gives a card with a question, and new, repeat or confirm give PinCard.
 * PinCard works on the same steps object, so what is pressed there moves the step that
 * LockSettings draws from.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import { IconLock } from '@/ui/dev2/icons';
import { Shield } from '@/ui/parts/Shield';
import { RoomButton, TextAction } from '../kit/buttons';
import { RoomCard, RoomList, RoomSection } from '../kit/cards';
import { RoomToggle } from '../kit/choices';
import { accentInk } from '../kit/couplesInk';
import { RoomError } from '../kit/feedback';
import { RoomRow } from '../kit/rows';
import { PinDots, PinPad } from './PinPad';
import { PIN_MIN } from './pin';
import { type LockStep, useLockSteps } from './useLockSteps';

type Props = {
  me: string;
  /**
   * When it is null, the row's spoken label says "your partner" instead.
   */
  partnerName: string | null;
  /** The keys for a PIN have come below the switch. */
  onPin: () => void;
};

const LOCK = 'Lock the couples room';
const BIO = 'Also unlock with fingerprint or face';

/** The lock of the couple's room on this phone: on or off, its PIN, and a finger or a face beside it. */
export function LockSettings({ me, partnerName, onPin }: Props) {
  const p = useDev2();
  const steps = useLockSteps(me);
  const { lock, step, message } = steps;
  // The extra rows wait for idle, so a change of PIN can't be started here while another step is
  // under way.
  const isSettled = lock.on && step.kind === 'idle';
  const isTyping = step.kind === 'new' || step.kind === 'repeat' || step.kind === 'confirm';
  // Lets the effect below call the latest onPin without depending on it. As a dependency, a parent
  // that passes a new function on each render would set the effect off each time.
  const showPin = useEffectEvent(onPin);
  // Runs onPin when typing begins, not on the way from new to repeat, as isTyping stays true
  // there. The void makes the effect return undefined, because React takes a returned value for a
  // cleanup function.
  useEffect(() => void (isTyping && showPin()), [isTyping]);
  // Keeps the switch on while a first PIN is being chosen. With lock.on false and the step new,
  // the switch shows on; back at idle without a lock it shows off. During confirm it follows
  // lock.on alone.
  const isSetting = step.kind === 'new' || step.kind === 'repeat' || step.kind === 'offerBio';
  return (
    <>
      <RoomSection title="Lock" />
      <RoomList style={styles.list}>
        <RoomRow
          title={LOCK}
          accessibilityLabel={`${LOCK}. It only protects this phone, and ${partnerName ?? 'your partner'} isn't told.`}
          right={<RoomToggle label={LOCK} value={lock.on || isSetting} onChange={steps.toggle} />}
          last={!isSettled}
        />
        {isSettled && steps.canUseBio && (
          <RoomRow
            title={BIO}
            right={
              <RoomToggle
                label={BIO}
                value={lock.config?.bio ?? false}
                onChange={(on) => void (on ? steps.bioOn() : steps.bioOff())}
              />
            }
          />
        )}
        {isSettled && (
          <RoomRow
            icon={<IconLock size={17} strokeWidth={1.7} color={accentInk(p)} />}
            title="Change PIN"
            onPress={steps.change}
            last
          />
        )}
      </RoomList>
      {step.kind === 'offerBio' && (
        <RoomCard style={styles.card}>
          <DText s="body.sm">The lock is on. Also unlock with fingerprint or face?</DText>
          <RoomButton label="Use fingerprint or face" onPress={() => void steps.bioOn()} />
          <TextAction label="Not now" onPress={steps.cancel} />
        </RoomCard>
      )}
      {isTyping && <PinCard step={step} steps={steps} />}
      {message && (
        <View style={styles.error}>
          <RoomError>{message}</RoomError>
        </View>
      )}
    </>
  );
}

/**
 * The same three kinds as in isTyping, which is what narrows the step before PinCard gets it. A
 * further kind needs a place here, in isTyping and in promptOf.
 */
type TypingStep = Extract<LockStep, { kind: 'new' | 'repeat' | 'confirm' }>;

function PinCard({ step, steps }: { step: TypingStep; steps: ReturnType<typeof useLockSteps> }) {
  const { lock, digits, isBusy } = steps;
  const isCheck = step.kind === 'confirm';
  // Only a PIN that exists has a known length, so a check shows exactly that many dots. A new PIN
  // starts with PIN_MIN dots and gains one for each digit beyond them.
  const length = isCheck ? lock.config?.record.length : undefined;
  const action = step.kind === 'repeat' ? 'Set PIN' : 'Next';
  const prompt = promptOf(step);
  // Depends on the text, so a screen reader hears the prompt when the card appears and when the
  // wording changes, but not again with each digit.
  useEffect(() => screenReader.announce(prompt), [prompt]);
  return (
    <RoomCard style={styles.card}>
      <DText s="body.sm" style={styles.centred}>
        {prompt}
      </DText>
      <PinDots
        count={digits.length}
        of={length ?? Math.max(digits.length, PIN_MIN)}
        error={steps.message !== null}
        checking={isBusy}
      />
      <PinPad
        disabled={isBusy}
        onDigit={steps.press}
        onDelete={steps.erase}
        onEnter={() => steps.isValid && void steps.next()}
        onBiometrics={isCheck && lock.config?.bio && steps.canUseBio ? () => void steps.confirmBio() : undefined}
      />
      {!isCheck && (
        <RoomButton
          label={isBusy ? 'Saving…' : action}
          busy={isBusy}
          disabled={!steps.isValid || isBusy}
          onPress={() => void steps.next()}
        />
      )}
      <TextAction label="Cancel" disabled={isBusy} onPress={steps.cancel} />
      <Shield />
    </RoomCard>
  );
}

/**
 * Has no default case: under strict type checks, a kind without a prompt then fails to compile
 * instead of showing nothing.
 */
function promptOf(step: TypingStep): string {
  switch (step.kind) {
    case 'new':
      return step.goal === 'on' ? 'Choose a PIN of 4 to 6 digits.' : 'Choose a new PIN of 4 to 6 digits.';
    case 'repeat':
      return 'Enter it again.';
    case 'confirm':
      return step.for === 'off' ? 'Enter your PIN to turn the lock off.' : 'Enter your current PIN.';
  }
}

const styles = StyleSheet.create({
  list: { marginTop: 10 },
  card: { marginTop: 12, gap: 14 },
  error: { marginTop: 10 },
  centred: { textAlign: 'center' },
});
