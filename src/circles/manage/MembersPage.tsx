/*
 * Shows one room of the user's: its people, its quick tiles and, as far as the user may, join
 * requests, inviting, renaming and leaving. The id in the route picks the room out of the loaded
 * rooms. The page then calls `useMembers` once and hands the result on, whole or just its `act`,
 * so the list, the picker and the name field work on the same members and have their outcome told
 * in the same foot.
 */
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useRoomBirthdays } from '@/account/birthdays/useBirthday';
import type { Room } from '@/rooms/room';
import { isCouple, isDirect } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { GroupCard } from '@/ui/people/cards';
import { FaceStack } from '@/ui/people/Face';
import { faceSizes } from '@/ui/people/faceSizes';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { LoadingRows } from '@/ui/people/rows';
import { BigName, PKicker, Said, SectionTitle } from '@/ui/people/texts';
import { RoomsAwaited } from '../RoomsAwaited';
import { JoinRequestCards } from '../joining/JoinRequestCards';
import { usePersonViews } from '../people/usePersonViews';
import { AddMembers } from './AddMembers';
import { LeaveRoom } from './LeaveRoom';
import { MemberRow } from './MemberRow';
import { roomLine } from './memberLines';
import { RoomName } from './RoomName';
import { RoomTiles } from './RoomTiles';
import { type Members, useMembers } from './useMembers';

/** Who is in a room of the user's, and what can be done with it. */
export function MembersPage() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  const { roomOf, loaded, failed } = useRooms();
  const room = roomOf(id);
  // The key starts the page afresh when the route moves on to another room. Without it a picker
  // opened in one room would still be open in the next.
  if (room) return <RoomPage key={id} room={room} />;
  // That the user is not in the circle can be said once the rooms are loaded without a failure.
  // Until then a missing room may just not have arrived.
  return <PeoplePage>{!loaded || failed ? <RoomsAwaited /> : <Said>You're not in this circle.</Said>}</PeoplePage>;
}

function RoomPage({ room }: { room: Room }) {
  const held = useMembers(room.id);
  const [isPicking, setPicking] = useState(false);
  const scroll = useRef<ScrollView>(null);
  const adding = useRef<View>(null);
  const { members, outcome } = held;
  // Empty both while the members are unread and when the user is alone. Where that matters, as for
  // the faces and for leaving, `members` is asked as well.
  const others = members?.filter(({ isSelf }) => !isSelf) ?? [];
  const title = isDirect(room) ? (others[0]?.name ?? 'Chat') : room.name;
  const runsIt = room.isAdmin && !isDirect(room);
  // While the members are unread their count is undefined and not 1, so a couple's room offers no
  // place before it is known to be free.
  const mayAdd = runsIt && (!isCouple(room) || members?.length === 1); // a couple's room holds two
  function invite() {
    setPicking(true);
    // The wrapper around the picker is there whenever `invite` is handed out, since both hang on
    // `mayAdd`. So it can be measured at once, before the opened picker is drawn.
    scrollTo(scroll.current, adding.current); // the picker is far below the button
  }
  // What was done may be anywhere on a long page. How it went always shows.
  const foot = outcome && <Said error={outcome.isError}>{outcome.words}</Said>;
  return (
    <PeoplePage title={title} foot={foot} scroll={scroll}>
      <View style={styles.head}>
        {(!members || others.length > 0) && (
          <View style={styles.faces}>
            <FaceStack people={others.map((person) => ({ ...person, id: person.memberId }))} size={40} overlap={10} />
          </View>
        )}
        <PKicker>{roomLine(room, members?.length)}</PKicker>
        <BigName>{title}</BigName>
      </View>
      <View style={styles.top}>
        <RoomTiles room={room} onInvite={mayAdd ? invite : undefined} />
        {runsIt && <JoinRequestCards roomId={room.id} onAnswered={() => void held.load()} />}
      </View>
      <MemberList room={room} held={held} />
      {mayAdd && (
        <View ref={adding}>
          <AddMembers room={room} held={held} isPicking={isPicking} onPicking={setPicking} />
        </View>
      )}
      {(runsIt || isCouple(room)) && <RoomName room={room} act={held.act} />}
      <LeaveRoom room={room} others={members && others.map(({ name }) => name)} />
    </PeoplePage>
  );
}

/** Brings the view to the top of the page, as far as that scrolls. */
function scrollTo(page: ScrollView | null, view: View | null) {
  const frame = page?.getNativeScrollRef();
  if (!page || !frame || !view) return;
  // Both tops are measured from the window, so their difference is how far the view lies below the
  // frame's upper edge. Adding what is already scrolled gives its place in the content: with the
  // frame at 80, the view at 500 and 200 scrolled, the page goes to 620.
  const below = view.getBoundingClientRect().top - frame.getBoundingClientRect().top;
  page.scrollTo({ y: frame.scrollTop + below });
}

function MemberList({ room, held }: { room: Room; held: Members }) {
  const viewOf = usePersonViews();
  const birthdays = useRoomBirthdays(room.id);
  const { members, failed, act } = held;
  // Rows and failure do not exclude each other. If a later read fails while members are still
  // held, the rows stay usable and the sentence appears below them.
  return (
    <View style={styles.members}>
      <SectionTitle title={isDirect(room) ? 'In this chat' : `${members?.length ?? '…'} in this circle`} />
      {!members && !failed && <LoadingRows rows={3} />}
      {members && members.length > 0 && (
        <GroupCard motion>
          {members.map((member) => (
            <MemberRow
              key={member.memberId}
              room={room}
              member={member}
              view={viewOf(member.userId, member.isSelf)}
              birthday={birthdays.get(member.userId)}
              act={act}
            />
          ))}
        </GroupCard>
      )}
      <Said error>{failed && "We couldn't load the people in this circle. Try again."}</Said>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: pgap.note },
  faces: { height: faceSizes[40].height, marginBottom: pgap.note }, // also before they are known, or all would move
  top: { marginTop: pgap.tiles, gap: pgap.cards },
  members: { gap: pgap.section },
});
