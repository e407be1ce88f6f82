/*
 * Shows the code that two people compare to check their secret chat, and lets the user mark it as
 * checked. The screen waits for the couple's data, then mounts the part that reads the code
 * through the secret service. The code is read again whenever the screen gains focus and after
 * each mark, so what is shown comes from the service and not from the button press.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { RoomButton } from '../kit/buttons';
import { RoomEmphasis } from '../kit/cards';
import { RoomError, RoomNote, RoomSkeleton } from '../kit/feedback';
import { RoomPage } from '../kit/RoomPage';
import { isAwaited } from '../room/CoupleAwaited';
import { useCouple } from '../room/CoupleContext';
import { WithoutRoom } from '../room/WithoutRoom';
import { secretService } from './service/appSecrets';

const TITLE = 'Safety code';

/** The code that shows the two whether anybody stands between their phones. */
export function SafetyCodeScreen() {
  const { phase, room, me, partner } = useCouple();
  // Everything below needs all three, so the types are narrowed here once. The key further down
  // gives another user or room a fresh start, without the code of the one before.
  if (isAwaited(phase) || !room || !partner || !me) return <WithoutRoom title={TITLE} />;
  return (
    <RoomPage title={TITLE} gap={space.g16}>
      <SafetyCode key={`${me} ${room.id}`} me={me} room={room.id} name={partner.name} />
    </RoomPage>
  );
}

function SafetyCode({ me, room, name }: { me: string; room: string; name: string }) {
  const { found, error, mark } = useSafetyCode(me, room);
  // Undefined means still reading, null means no code to show. Testing only for falsy here would
  // leave the skeleton up for good where no chat was opened.
  if (found === undefined) return <RoomSkeleton rows={1} label="Loading" />;
  if (!found) {
    return <DText s="body">{`Open your secret chat with ${name} first. The code comes from the keys it uses.`}</DText>;
  }
  const { verified } = found.pinned;
  return (
    <>
      <DText s="body">{`Compare this code with the one on ${name}'s phone, side by side or on a call. If every digit matches, your secret chat is between your two phones and nobody else.`}</DText>
      <Groups code={found.code} />
      <RoomNote>
        {verified
          ? `You marked this code as checked. If ${name}'s key changes, your chat says so and this goes back to not checked.`
          : `If the digits are different, don't use this secret chat for anything private, and ask ${name} to open it again.`}
      </RoomNote>
      <RoomButton
        label={verified ? 'Mark as not checked' : 'The codes match'}
        variant={verified ? 'quiet' : 'primary'}
        onPress={() => void mark(!verified)}
      />
      {error && <RoomError>{error}</RoomError>}
    </>
  );
}

/**
 * Derived from what codeFor resolves to, so it follows the service. The state adds undefined for
 * the time before the first read.
 */
type Found = Awaited<ReturnType<ReturnType<typeof secretService>['codeFor']>>;

/** The code, null when there is none yet, and undefined until that is known. */
function useSafetyCode(me: string, room: string) {
  const [found, setFound] = useState<Found>();
  const [error, setError] = useState<string | null>(null);
  // Handed over as an initializer and so kept across renders. A new service at each render would
  // change read, and with it run the focus effect over and over.
  const [service] = useState(secretService);

  const read = useCallback(async () => {
    try {
      setFound(await service.codeFor(me, room));
    } catch (failure) {
      report(failure, 'secret.code');
      // Also ends the loading: after a failed read the screen shows the same text as when there is
      // no code.
      setFound(null);
    }
  }, [service, me, room]);
  // On focus and not only on mount, so that a code which came into being on another screen appears
  // on return. The braces of void matter: an effect may return a clean-up, but not a promise.
  useFocusEffect(useCallback(() => void read(), [read]));

  async function mark(isVerified: boolean) {
    if (!found) return;
    setError(null);
    try {
      // Sends along the pinned value that was read together with the code on screen, so the mark
      // belongs to what the user compared.
      await service.setVerified(me, room, found.pinned, isVerified);
      await read(); // another key has another code, which then shows unmarked
    } catch (failure) {
      report(failure, 'secret.verify');
      // Only a failed setVerified gets here, since read catches its own failures. So "Nothing
      // changed" isn't said about a mark that was saved.
      setError("That didn't save. Nothing changed. Try again.");
    }
  }
  return { found, error, mark };
}

/**
 * Where each row starts. Four groups a row makes twelve: the row from 4 holds groups 4 to 7.
 */
const ROWS = [0, 4, 8];

/**
 * A screen reader gets the whole code as one element, in order, instead of a stop at each group.
 */
const Groups = ({ code }: { code: readonly string[] }) => (
  <RoomEmphasis look="flat">
    <View accessible role="group" accessibilityLabel={`Safety code: ${code.join(' ')}`} style={styles.rows}>
      {ROWS.map((from) => (
        <View key={from} style={styles.row}>
          {code.slice(from, from + 4).map((group, i) => (
            <DText key={i} s="card.title" style={styles.group}>
              {group}
            </DText>
          ))}
        </View>
      ))}
    </View>
  </RoomEmphasis>
);

/**
 * Tabular digits are equally wide, so groups of the same length line up when two phones are held
 * side by side.
 */
const styles = StyleSheet.create({
  rows: { gap: space.g12 },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  group: { fontVariant: ['tabular-nums'] },
});
