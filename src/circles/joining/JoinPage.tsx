/*
 * Takes a room code, typed or from the address, shows what it leads to and sends the request to
 * join. The form store, made once for each code, does the peeking, asking and withdrawing; the
 * page draws its state. A request id switches the page to the sent view, and once letInto is set
 * the user is led onward. Where that leads depends on whether they are still in onboarding and
 * whether they came for a partner.
 */
import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { useJourney } from '@/account/JourneyContext';
import { onBackOnline } from '@/backend/client/online';
import { inviteDestination } from '@/backend/models/inviteCard';
import { onFrontChange } from '@/platform/background/foreground';
import { useRoomStores } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { useStore } from '@/store';
import { CodeBoxes } from '@/ui/people/CodeBoxes';
import { GScan } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { RoundIcon } from '@/ui/people/RoundButton';
import { Headline, Said } from '@/ui/people/texts';
import { askLabel } from '../joinLines';
import { peekJoinCode, requestToJoin, withdrawJoinRequest } from '../joinRequests';
import { AlreadyIn } from './AlreadyIn';
import { createJoinForm, roomCodeOf } from './joinForm';
import { FIRST_CHOICES, JoinOffer } from './JoinOffer';
import { RequestSent } from './RequestSent';

/** Asks to be let into the room of a code. */
export function JoinPage() {
  const { code, couple } = useLocalSearchParams<{ code?: string; couple?: string }>();
  // The key remounts Join when the address brings another code, for instance after a scan. The
  // form is created in a state initialiser, so without the key it would keep the first code.
  return <Join key={code} firstCode={String(code ?? '')} forCouple={couple === '1'} />;
}

function Join({ firstCode, forCouple }: { firstCode: string; forCouple: boolean }) {
  const isReady = useAuth().status === 'ready';
  const { journey, advance, clearInvite } = useJourney();
  const { refresh, allRooms } = useRoomStores();
  const finish = useFinishFlow();
  const [form] = useState(() =>
    createJoinForm(firstCode, {
      peek: peekJoinCode,
      ask: requestToJoin,
      withdraw: withdrawJoinRequest,
      refreshRooms: refresh,
      onRooms: allRooms.subscribe,
      onFrontChange,
      onBackOnline,
    }),
  );
  const { code, peek, requestId, checking, running, letInto, error, withdrawn } = useStore(form.state);
  const [choices, setChoices] = useState(FIRST_CHOICES);

  useEffect(() => {
    // Nothing starts before the account is ready. The effect runs again when that changes, and the
    // function that form.start returns is its clean-up.
    if (!isReady) return;
    clearInvite(); // or the start screen would go on leading here
    return form.start();
  }, [isReady, form]);

  // Leaves the page without opening a particular room. In onboarding the journey is advanced
  // before the next screen replaces this one, so going back does not return here.
  function done() {
    if (journey.kind === 'onboarding') {
      advance('circle-chosen');
      router.replace('/permissions/location');
    } else if (forCouple) finish('/couples', FLOWS.partner);
    else finish(null, FLOWS.join);
  }

  useFocusEffect(
    useCallback(() => {
      // Runs when letInto changes while the page has focus, or else when focus returns, so it does
      // not navigate from beneath another screen. Onboarding goes on to its next step instead of
      // opening the room.
      if (!peek || letInto === null) return;
      if (journey.kind === 'onboarding') done();
      else finish(inviteDestination({ kind: peek.kind, circleId: letInto }), forCouple ? FLOWS.partner : FLOWS.join);
    }, [letInto]),
  );

  // An open request comes before everything else, including one that the peek found from an
  // earlier visit.
  if (peek && requestId !== null) {
    const withdraw = async () => {
      // When the form reports that the withdrawal did not go through, the page is left by way of
      // done; otherwise it stays.
      if (!(await form.withdraw())) done();
    };
    return (
      <RequestSent
        peek={peek}
        error={error}
        withdrawing={running === 'withdraw'}
        onDone={done}
        onWithdraw={() => void withdraw()}
      />
    );
  }

  const isIn = peek?.standing === 'already';
  // Feeling is taken out because the consent has no such field. With the first choices the request
  // carries place true, battery false, glow true and activity true.
  const { feeling, ...shared } = choices;
  // Members get no foot button, since the AlreadyIn card brings its own. For others it stays
  // disabled without a peek, during a check and while any action runs, so a request can't be sent
  // twice by tapping.
  const foot = !isIn && (
    <PButton
      label={checking ? 'Checking…' : peek ? askLabel(peek.kind, peek.name) : 'Enter the code'}
      busy={running === 'ask'}
      disabled={!peek || checking || running !== null}
      onPress={() => void form.ask({ ...shared, glow: feeling, activity: feeling })}
    />
  );
  const scan = () => router.navigate(forCouple ? '/scan?couple=1' : '/scan');
  return (
    <PeoplePage
      right={<RoundIcon label="Scan a QR code" icon={(color) => <GScan color={color} />} onPress={scan} />}
      foot={foot}
    >
      <Headline
        lead={forCouple ? 'Join your' : 'Join a'}
        tail={forCouple ? 'partner.' : 'circle.'}
        sub="Type the 6-character code from the person who invited you."
      />
      <View style={styles.code}>
        <CodeBoxes
          findIn={roomCodeOf}
          value={code}
          onChange={form.type}
          autoFocus={firstCode === ''}
          error={error !== null}
        />
        <Said error>{error}</Said>
        <Said>{withdrawn && 'Request withdrawn.'}</Said>
      </View>
      {peek && (isIn ? <AlreadyIn peek={peek} /> : <JoinOffer peek={peek} choices={choices} onChange={setChoices} />)}
    </PeoplePage>
  );
}

const styles = StyleSheet.create({ code: { marginTop: pgap.field, gap: pgap.under } });
