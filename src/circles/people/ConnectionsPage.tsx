/*
 * Lays out the page on which people connect by codes. The code in the address seeds
 * `useConnecting`, whose one result is handed to the parts for incoming requests, the linked
 * person, the code field and the withdrawing of sent requests, so that they share the same state.
 * The people themselves come from `useRooms`, are read anew on mounting and are sorted by status
 * and direction at each render. Nothing is copied into local state here, so a refreshed list moves
 * a person from one section to another by itself.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useJourney } from '@/account/JourneyContext';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useRooms } from '@/rooms/RoomsContext';
import { GroupCard, Pair } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { GArrow, GScan } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { Row } from '@/ui/people/Row';
import { Said, SectionTitle } from '@/ui/people/texts';
import { RoomsAwaited } from '../RoomsAwaited';
import type { Connection } from '@/rooms/people/connection';
import { SHORTEST_CODE } from './personalCode';
import { PersonalCodeField } from './PersonalCodeField';
import { LinkedPerson } from './LinkedPerson';
import { type Connecting, useConnecting } from './useConnecting';
import { WantToConnect } from './WantToConnect';
import { YourCode } from './YourCode';

/** Whom the user is connected with, or about to be, and the codes by which people find each other. */
export function ConnectionsPage() {
  const { code } = useLocalSearchParams<{ code?: string }>();
  // The code is also the key, so a different code in the address mounts `Connections` anew:
  // `useConnecting` starts over with it and the mount effect runs again. Without the key, a second
  // link opened while this page stands would meet the state left by the first. With no code in the
  // address, `firstCode` is an empty string.
  return <Connections key={code} firstCode={String(code ?? '')} />;
}

function Connections({ firstCode }: { firstCode: string }) {
  const { clearInvite } = useJourney();
  const { connections, refresh } = useRooms();
  const people = connections.filter(({ status }) => status === 'accepted');
  const connecting = useConnecting(firstCode, people.length);
  // Runs once for each mount, and so once for each code, because of the key above. The invite is
  // cleared only when a code came with the address, while the rooms are refreshed either way, as
  // requests may have come since they were last read.
  useEffect(() => {
    if (firstCode) clearInvite(); // or the start screen would go on leading here
    void refresh();
  }, []);

  // Pending connections are split by who asked, and accepted ones are already in `people`. With
  // one accepted, one pending incoming and one pending outgoing connection, each of the three
  // lists holds one. A connection with any other status shows nowhere on this page.
  const pending = connections.filter(({ status }) => status === 'pending');
  const incoming = pending.filter((connection) => connection.incoming);
  const sent = pending.filter((connection) => !connection.incoming);
  // What waits for an answer from the user stands above their own code. `first` is true only when
  // neither incoming requests nor a linked person precede `YourCode`. The sections of incoming and
  // sent requests vanish when empty, while that of the user's people stays and says so itself.
  return (
    <PeoplePage title="People">
      {incoming.length > 0 && <WantToConnect requests={incoming} connecting={connecting} />}
      {connecting.linked && <LinkedPerson connecting={connecting} />}
      <YourCode first={incoming.length === 0 && !connecting.linked} />
      <AddSomeone connecting={connecting} />
      <YourPeople people={people} />
      {sent.length > 0 && <RequestsSent requests={sent} onWithdraw={connecting.withdraw} />}
      <PButton kind="link" label="Start a circle" onPress={() => router.navigate('/new/name')} style={styles.last} />
    </PeoplePage>
  );
}

/**
 * The field holds no text of its own: `code` and `type` come from `useConnecting`, and the
 * keyboard's send key and the button lead to the same `ask`. The button opens as soon as the code
 * has `SHORTEST_CODE` characters.
 */
function AddSomeone({ connecting }: { connecting: Connecting }) {
  const { text } = useDev2();
  const { code, type, ask, sending, error, status } = connecting;
  return (
    <View style={styles.section}>
      <SectionTitle title="Add someone" />
      <PersonalCodeField
        placeholder="Their code"
        accessibilityLabel="Their code"
        returnKeyType="send"
        value={code}
        onChange={type}
        onSubmitEditing={ask}
      />
      <Pair>
        <PButton
          small
          kind="raised"
          label="Send request"
          icon={<GArrow color={text} />}
          busy={sending}
          disabled={code.length < SHORTEST_CODE}
          onPress={ask}
        />
        <PButton
          small
          kind="raised"
          label="Scan"
          accessibilityLabel="Scan their code"
          icon={<GScan color={text} />}
          onPress={() => router.navigate('/scan')}
        />
      </Pair>
      <Said error>{error}</Said>
      <Said>{status}</Said>
    </View>
  );
}

/**
 * Loading and failure are checked before the length, since an empty list means "No one yet." only
 * after a good read. A person whose connection has no `roomId` still gets a row, but one without a
 * press, as there is no thread to open.
 */
function YourPeople({ people }: { people: readonly Connection[] }) {
  const { loaded, failed } = useRooms();
  return (
    <View style={styles.section}>
      <SectionTitle title="Your people" count={people.length} />
      {!loaded || failed ? (
        <RoomsAwaited />
      ) : people.length === 0 ? (
        <Said>No one yet.</Said>
      ) : (
        <GroupCard>
          {people.map(({ id, userId, name, tone, roomId }) => (
            <Row
              key={id}
              face={<Face size={34} name={name} tone={tone} userId={userId} />}
              title={name}
              label={`Open chat with ${name}`}
              onPress={roomId ? () => router.navigate(`/thread/${roomId}`) : undefined}
            />
          ))}
        </GroupCard>
      )}
    </View>
  );
}

/**
 * `onWithdraw` takes the id of the connection, not the `userId` of the person asked.
 */
type SentProps = { requests: readonly Connection[]; onWithdraw: (connectionId: string) => Promise<unknown> };

function RequestsSent({ requests, onWithdraw }: SentProps) {
  return (
    <View style={styles.section}>
      <SectionTitle title="Request sent" />
      <GroupCard>
        {requests.map(({ id, userId, name, tone }) => (
          <Row
            key={id}
            face={<Face size={34} name={name} tone={tone} userId={userId} />}
            title={name}
            buttons={
              <PPill
                kind="outline"
                label="Withdraw"
                accessibilityLabel={`Withdraw your request to ${name}`}
                onPress={() => onWithdraw(id)}
              />
            }
          />
        ))}
      </GroupCard>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: pgap.section },
  last: { marginTop: pgap.card },
});
