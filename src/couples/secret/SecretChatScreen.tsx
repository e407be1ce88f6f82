/*
 * Shows the secret chat of a couple and wires it to the phone: focus, sleep, keyboard, blocking
 * and the screen reader. The outer screen waits until the couple is known, then mounts one chat
 * for exactly that user, room and partner. The chat object holds status, lines, timer and errors
 * in a store; the view renders from it and hands each action back to it. Whether the chat is
 * ready, waiting for the partner or on another phone decides which parts are visible.
 */
import { Redirect, router, useFocusEffect } from 'expo-router';
import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { onBackOnline } from '@/backend/client/online';
import { markOpen, secretChatOf } from '@/backend/push/openRooms';
import { useCalls } from '@/calls/CallContext';
import { Blocked } from '@/conversation/thread/screen/Blocked';
import { useAwake } from '@/design/motion/useAwake';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { ChoiceSheet } from '@/details/kit/ChoiceSheet';
import { screenReader } from '@/platform/keys/screenReader';
import { useStore } from '@/store';
import { IconTimer } from '@/ui/classic/icons';
import { IconCheck } from '@/ui/dev2/icons';
import { RoomButton } from '../kit/buttons';
import { useCouplesInk } from '../kit/couplesInk';
import { RoomError, RoomNote, RoomSkeleton } from '../kit/feedback';
import { SubHeader } from '../kit/headers';
import { RoomChip } from '../kit/RoomChip';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';
import { holdSecure } from '../lock/lockDevice';
import { CoupleAwaited, isAwaited } from '../room/CoupleAwaited';
import { useCouple } from '../room/CoupleContext';
import { SecretComposer } from './kit/SecretComposer';
import { SecretNote } from './kit/SecretNote';
import { createSecretChat } from './secretChat';
import { SecretLines, SecretScroll } from './SecretLines';
import { secretService } from './service/appSecrets';
import { onSecret } from './service/secretBackend';
import { SECRET_MAX_CHARS, SECRET_TIMERS, type SecretTimer, timerLabel } from './session/payload';
import { useSpokenSecrets } from './useSpokenSecrets';

/** What the two write to each other so that only their phones can read it. */
export function SecretChatScreen() {
  const { phase, room, me, partner } = useCouple();
  // Held while the screen has focus, with what holdSecure returns run on blur. It stands before
  // the early returns because hooks must run in the same order at every render.
  useFocusEffect(useCallback(() => holdSecure(), []));
  // Has to come before the redirect: while the couple is still loading, room and partner can be
  // missing too, and the user would be sent away too early.
  if (isAwaited(phase)) {
    return (
      <Stage>
        <RoomBody>
          <CoupleAwaited />
        </RoomBody>
      </Stage>
    );
  }
  if (!room || !partner || !me) return <Redirect href="/couples" />;
  const { userId, name } = partner;
  // The chat below is created once from these values and doesn't follow later changes. With all of
  // them in the key, a change of any, even of the partner's name, mounts a new chat.
  return <SecretChat key={[me, room.id, userId, name].join()} me={me} room={room.id} partner={{ userId, name }} />;
}

/**
 * The frame shared by the waiting state and the chat, so that the header looks the same in both.
 */
const Stage = ({ children }: { children: ReactNode }) => (
  <RoomScreen>
    <KeyboardLift clearance={useSafeAreaInsets().bottom}>
      <SubHeader title="Secret chat" subtitle="Only on this phone" />
      {children}
    </KeyboardLift>
  </RoomScreen>
);

/**
 * Taken from createSecretChat itself, as the props are passed on to it unchanged.
 */
type Props = Parameters<typeof createSecretChat>[1];

function SecretChat({ me, room, partner }: Props) {
  const [service] = useState(secretService);
  // Built in an initializer, so that renders keep the same chat and its store. The listeners are
  // passed in, which leaves the chat free of direct imports from this screen.
  const [chat] = useState(() => createSecretChat({ service, listen: onSecret, onBackOnline }, { me, room, partner }));
  const { status, lines, isCaughtUp, timer, isSending, error, isMoving } = useStore(chat.state);
  const [isChoosing, setChoosing] = useState(false);
  const isAwake = useAwake();
  const { bottom } = useSafeAreaInsets();
  // start returns its own stop, which the effect runs when the app goes to sleep or the screen
  // unmounts. Waking up starts the same chat again, with its state kept.
  useEffect(() => (isAwake ? chat.start() : undefined), [chat, isAwake]);
  // Returns forget without calling it, so it runs as the clean-up on unmount. It is apart from the
  // effect above because sleep alone must not trigger it.
  useEffect(() => service.forget, [service]);
  // Marks this chat as open while it has focus; what markOpen returns takes the mark back on blur.
  useFocusEffect(useCallback(() => markOpen(secretChatOf(room)), [room]));
  useSpokenSecrets(partner.name, lines, isCaughtUp && isAwake);
  const isReady = status?.kind === 'ready';
  const isBlocked = useStore(useCalls().blocked).has(partner.userId);
  // The announcement is handed over as a callback, so the chat decides when it is due and not the
  // press on send.
  const write = (text: string) => chat.write(text, () => screenReader.announce('Sent'));
  const { name } = partner;

  // Lines are drawn as soon as there are any, whatever the status, and the skeleton shows only
  // while status, error and lines are all missing. "No secret messages yet" needs an empty list,
  // not null, so it can't flash up during loading. While the chat isn't ready the composer is
  // hidden, and a spacer as high as the bottom inset takes its place.
  return (
    <Stage>
      {isReady && <Chips timer={timer} verified={status.pinned.verified} onTimer={() => setChoosing(true)} />}
      <SecretScroll lines={lines} onTop={() => void chat.readOlder()}>
        <SecretNote>
          {timer > 0
            ? `End-to-end encrypted. Messages go after ${timerLabel(timer)}.`
            : 'End-to-end encrypted. No timer is set.'}
        </SecretNote>
        {!status && !error && !lines?.length && <RoomSkeleton rows={2} label="Loading" />}
        {lines && <SecretLines lines={lines} isSending={isSending} onRetry={chat.sendAgain} />}
        {status?.kind === 'waiting' && (
          <RoomNote center>{`${name} hasn't opened secret chat yet. You can write here once they have.`}</RoomNote>
        )}
        {status?.kind === 'elsewhere' && (
          <Elsewhere name={name} isMoving={isMoving} onMove={() => void chat.moveHere()} />
        )}
        {isReady && lines?.length === 0 && (
          <RoomNote center faint>
            No secret messages yet.
          </RoomNote>
        )}
        {error && <RoomError>{error}</RoomError>}
      </SecretScroll>
      {!isReady && <View style={{ height: bottom }} />}
      {isReady && isBlocked && <Blocked userId={partner.userId} name={name} />}
      <View style={(!isReady || isBlocked) && styles.away}>
        <SecretComposer placeholder="Write a secret message" maxLength={SECRET_MAX_CHARS} onSend={write} />
      </View>
      {isChoosing && (
        <ChoiceSheet<SecretTimer>
          title="Disappearing messages"
          note={`For new messages, on both phones. Each phone counts from when a message is first on its screen. ${name} sees a line when you change it.`}
          choices={SECRET_TIMERS.map((value) => ({ value, label: timerLabel(value) ?? '' }))}
          value={timer}
          onPick={(next) => {
            // The sheet closes at once and doesn't wait for the new timer to be handled.
            setChoosing(false);
            void chat.pickTimer(next);
          }}
          onClose={() => setChoosing(false)}
        />
      )}
    </Stage>
  );
}

type ChipsProps = { timer: SecretTimer; verified: boolean; onTimer: () => void };

/**
 * The row above the lines, mounted only when the chat is ready, since only then does the status
 * carry a pinned key. The prop is renamed because verified is also the name of the ink colour used
 * for the check mark.
 */
function Chips({ timer, verified: isVerified, onTimer }: ChipsProps) {
  const { body } = useDev2();
  const { verified } = useCouplesInk();
  // One label for both the visible text and the spoken one, so the two can't name different
  // timers.
  const label = timerLabel(timer);
  return (
    <View style={styles.chips}>
      <RoomChip
        label={`Disappearing: ${label}`}
        accessibilityLabel={`Disappearing messages, ${label}. Change it`}
        icon={<IconTimer color={body} />}
        onPress={onTimer}
      />
      <RoomChip
        label={isVerified ? 'Safety code: checked' : 'Safety code'}
        icon={isVerified && <IconCheck color={verified} />}
        verified={isVerified}
        onPress={() => router.navigate('/couples/secret-code')}
      />
    </View>
  );
}

/**
 * Offers to move the chat to this phone and says first what that costs. The button is disabled
 * while moving, so a second press can't start another move.
 */
function Elsewhere({ name, isMoving, onMove }: { name: string; isMoving: boolean; onMove: () => void }) {
  return (
    <View style={styles.elsewhere}>
      <DText s="body">Your secret chat is on another phone.</DText>
      <RoomNote>{`Secret messages stay on the phone they arrived on. If you use secret chat on this phone instead, the messages on the other phone stay there and can't be read here, and ${name} sees that your safety code changed.`}</RoomNote>
      <RoomButton
        label={isMoving ? 'Moving…' : 'Use secret chat on this phone'}
        busy={isMoving}
        disabled={isMoving}
        onPress={onMove}
      />
    </View>
  );
}

/**
 * The chips may wrap, so a long timer label moves the second chip to a new row instead of
 * squeezing it.
 */
const styles = StyleSheet.create({
  chips: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.g8,
    paddingTop: space.g12,
    paddingBottom: space.g8, // what scrolls away under them keeps its distance
    paddingHorizontal: space.gutter,
  },
  elsewhere: { gap: space.g12 },
  away: { display: 'none' }, // what was written there waits too
});
