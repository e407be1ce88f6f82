/*
 * Shows a room's invite code and, on request, a list of the user's connections who could be
 * invited. The code card fetches its own code, while the members and the way to run an action come
 * from the parent through `held`. The parent also keeps whether the list is open. An invitation
 * goes through `act`, along with the words for a failure.
 */
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { addMember } from '@/rooms/members';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { GroupCard, PlainCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { GPerson, GShare } from '@/ui/people/glyphs';
import { PButton } from '@/ui/people/PButton';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { RoundIcon } from '@/ui/people/RoundButton';
import { Row } from '@/ui/people/Row';
import { Said, SectionTitle } from '@/ui/people/texts';
import { BigCode } from '../codes/BigCode';
import { useCodeActions } from '../codes/useCodeActions';
import { useInviteCode } from '../codes/useInviteCode';
import { TimeLeft } from '../codes/worksFor';
import { answerLine } from '../joinLines';
import type { Members } from './useMembers';

type Props = {
  room: Room;
  held: Pick<Members, 'members' | 'act'>;
  isPicking: boolean;
  onPicking: (isPicking: boolean) => void;
};

/** How those who run a room get others into it: by its code, or by asking people whom they know. */
export function AddMembers({ room, held, isPicking, onPicking }: Props) {
  const { text } = useDev2();
  return (
    <View style={styles.section}>
      <SectionTitle title="Add someone" />
      <CodeCard room={room} />
      <PButton
        kind="raised"
        label={isPicking ? 'Close' : 'Invite from your people'}
        icon={<GPerson color={text} />}
        onPress={() => onPicking(!isPicking)}
      />
      {isPicking && <People room={room} held={held} />}
      <Said>Anyone who uses the code or the QR asks to join. An admin lets them in.</Said>
    </View>
  );
}

/**
 * A code on hand is shown even while loading or after an error. Without one, loading comes before
 * the error, and the error before the line that there is no code. The share button needs a code,
 * so it appears with it.
 */
function CodeCard({ room: { id, name } }: { room: Room }) {
  const { muted, warning } = useDev2();
  const { code, until, loading, error } = useInviteCode(id, true);
  const { share } = useCodeActions(code, name);
  return (
    <PlainCard style={styles.card}>
      <View style={styles.code}>
        <DText s="last" color={muted}>
          Invite code for {name}
        </DText>
        {code !== null ? (
          <>
            <BigCode small code={code} />
            <DText s="chip" color={muted} tabular>
              <TimeLeft until={until} />
            </DText>
          </>
        ) : loading ? (
          <View accessible accessibilityRole="progressbar" accessibilityLabel="Invite code loading">
            <View aria-hidden>
              <Shimmer width={150} height={32} radius={10} />
            </View>
          </View>
        ) : (
          <DText s="last" color={error ? warning : muted}>
            {error ?? 'There’s no code here yet.'}
          </DText>
        )}
      </View>
      {code !== null && (
        <RoundIcon
          label="Share the invite code"
          icon={(color) => <GShare size={17} color={color} />}
          onPress={() => void share()}
        />
      )}
    </PlainCard>
  );
}

function People({ room, held: { members, act } }: Pick<Props, 'room' | 'held'>) {
  const { connections } = useRooms();
  // Null members make an empty set, so until they are known nobody is left out as being inside.
  const inside = new Set(members?.map(({ userId }) => userId));
  // Connections that are still pending can't be invited. Of three accepted ones with one already
  // inside, two are offered.
  const candidates = connections.filter(({ status, userId }) => status === 'accepted' && !inside.has(userId));
  if (candidates.length === 0) return <Said>Everyone you're connected to is already in this circle.</Said>;

  // Calling this sends nothing yet: it makes the function that `act` is given on a press. That one
  // answers the line to say, and a failure is left to `act`.
  const invite = (userId: string, name: string) => async () => {
    // False means that no invitation was needed, as the person is in the room now. The line is
    // then the one for an accepted request, with this person as the requester.
    if (await addMember(room.id, userId)) return `Invite sent to ${name}.`;
    return answerLine('joined', { kind: room.kind, requesterName: name, circleName: room.name }); // they had asked to
  };
  // Two ids are in play: `id` is the connection's and serves as the key, while `userId` is the
  // person's and is what the invitation needs.
  return (
    <GroupCard>
      {candidates.map(({ id, userId, name, tone }) => (
        <Row
          key={id}
          face={<Face size={34} name={name} tone={tone} userId={userId} />}
          title={name}
          right={
            <PPill
              kind="accent"
              label="Invite"
              accessibilityLabel={`Invite ${name}`}
              onPress={() => act(invite(userId, name), `${name} wasn't invited. Try again.`)}
            />
          }
        />
      ))}
    </GroupCard>
  );
}

/**
 * `minWidth: 0` lets the column with the code get narrower than its content on the web, so the
 * share button keeps its place.
 */
const styles = StyleSheet.create({
  section: { gap: pgap.section },
  card: { flexDirection: 'row', alignItems: 'center', gap: pgap.row },
  code: { flex: 1, minWidth: 0, gap: pgap.note },
});
