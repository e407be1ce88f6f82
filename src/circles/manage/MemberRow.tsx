/*
 * Draws one person of a room as a row: a face, a name, a line of words, a way to their profile and
 * the buttons that their view allows. For an admin of a room that is not direct, the row also
 * holds pills that change the member's admin right or remove them. Both changes run through the
 * `act` that the page hands down, so how they went is told by the page and not by the row.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { type Birthday, signOf } from '@/account/birthdays/birthdayRules';
import { ConfirmSheet } from '@/details/kit/ConfirmSheet';
import { screenReader } from '@/platform/keys/screenReader';
import { removeMember, setAdmin } from '@/rooms/members';
import type { Room, RoomMember } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { Face } from '@/ui/people/Face';
import { PPill } from '@/ui/people/PPill';
import { Row } from '@/ui/people/Row';
import { AdminTools } from '@/ui/people/rows';
import { PersonActions } from '../people/PersonActions';
import type { PersonView } from '../personView';
import { memberLine } from './memberLines';
import type { Members } from './useMembers';

type Props = { room: Room; member: RoomMember; view: PersonView; birthday: Birthday | undefined; act: Members['act'] };

export function MemberRow({ room, member, view, birthday, act }: Props) {
  const { memberId, userId, name, tone, isSelf, isCreator } = member;
  // One answer serves both the ring around the face and the words under the name, so the two
  // cannot disagree.
  const canMessage = view.actions.some(({ key }) => key === 'message');
  const sign = birthday ? signOf(birthday.month, birthday.day) : null;
  const { words, hasRole } = memberLine(member, room, { sign, canMessage });
  // The user's own row leads nowhere, nor does one in a direct room. The same flag keeps the admin
  // pills off these rows, so nobody is offered to remove themselves here.
  const opens = !isSelf && !isDirect(room);
  const label = `${name}, open their profile`;
  return (
    <Row
      variant="member"
      face={<Face size={40} name={name} tone={tone} userId={userId} you={isSelf} ringed={isSelf || canMessage} />}
      title={isSelf ? `${name} (you)` : name}
      sub={words}
      subAccent={hasRole}
      label={words ? `${label}, ${words}` : label}
      onPress={
        opens ? () => router.navigate({ pathname: '/person/[id]', params: { id: memberId, room: room.id } }) : undefined
      }
      buttons={view.actions.length > 0 && <PersonActions round view={view} name={name} userId={userId} />}
    >
      {opens && room.isAdmin && !isCreator && <Tools member={member} act={act} />}
    </Row>
  );
}

function Tools({ member: { memberId, name, isAdmin }, act }: Pick<Props, 'member' | 'act'>) {
  const [isAsking, setAsking] = useState(false);
  const change = () =>
    act(async () => {
      // Sends the opposite of what this row shows. The announcement uses the same captured value,
      // so it tells the change just made even if the list has been read anew meanwhile.
      await setAdmin(memberId, !isAdmin);
      screenReader.announce(isAdmin ? `${name} is no longer an admin` : `${name} is an admin now`);
    }, "That change didn't go through. Nothing changed.");
  // The sheet stays open while the removal runs and closes however it ends. A failure is told by
  // the sentence given to `act`, so the sheet need not show one.
  const remove = () =>
    act(async () => {
      await removeMember(memberId);
      screenReader.announce(`${name} was removed`);
    }, `${name} wasn't removed. Try again.`).finally(() => setAsking(false));
  return (
    <AdminTools>
      <PPill
        label={isAdmin ? 'Remove admin' : 'Make admin'}
        accessibilityLabel={isAdmin ? `Remove ${name} as admin` : `Make ${name} an admin`}
        onPress={change}
      />
      <PPill
        kind="destroy"
        label="Remove from circle"
        accessibilityLabel={`Remove ${name} from the circle`}
        onPress={() => setAsking(true)}
      />
      {isAsking && (
        <ConfirmSheet
          title={`Remove ${name}?`}
          body={`${name} and everyone here stop seeing each other. What ${name} wrote stays in the chat. To come back, someone here has to let them in again.`}
          confirm={`Remove ${name}`}
          working="Removing…"
          onConfirm={remove}
          onCancel={() => setAsking(false)}
        />
      )}
    </AdminTools>
  );
}
