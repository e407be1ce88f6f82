/*
 * Lists the user's chats with single people, and the circles they belong to, as rows that open a
 * thread. Both lists take their rooms from useRooms and share useSummaries for the last line, time
 * and unread count. Rows already known show while loading goes on, with shimmering blocks below
 * them. The text for an empty list waits until loading is done, so it never flashes up before the
 * rows.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { InvitationsRow } from '@/circles/joining/InvitationsRow';
import { MotionRow, Press, Shimmer } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { chatRows, groupsOutsideCouples } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { rowWhen } from '@/rooms/unread/chatRow';
import { useLastSaid } from '@/rooms/unread/useLastSaid';
import { Button } from '@/ui/dev2/Button';
import { DashedRow } from '@/ui/dev2/cards';
import { GlassChatRow } from './GlassChatRow';
import { lastLine } from './lastLine';

/** The people whom the user talks with alone. */
export function ChatsList() {
  const { connections, allRooms, loaded } = useRooms();
  const summary = useSummaries();
  const chats = chatRows(connections, allRooms);
  // Requests that the user sent are pending too, but are not incoming, so they are left out of
  // this count.
  const waiting = connections.filter(({ status, incoming }) => status === 'pending' && incoming).length;
  // Boolean turns a missing room, a null and a zero disappearSeconds alike into false, so such
  // rows carry no sign of disappearing messages.
  return (
    <>
      <InvitationsRow />
      {waiting > 0 && <WantToConnect count={waiting} />}
      {chats.map(({ id, userId, roomId, name, tone }) => (
        <MotionRow key={id}>
          <PersonRow
            userId={userId}
            name={name}
            tone={tone}
            {...summary(roomId ?? '', 'No messages yet')}
            disappearing={Boolean(allRooms.find(({ id }) => id === roomId)?.disappearSeconds)}
            onPress={() => router.navigate(`/thread/${roomId}`)}
          />
        </MotionRow>
      ))}
      {!loaded && <RowsLoading />}
      {loaded && chats.length === 0 && (
        <Nothing line="No chats yet. Add someone with their code to start one.">
          <Button variant="secondary" label="Add someone" onPress={() => router.navigate('/people')} />
        </Nothing>
      )}
    </>
  );
}

/** The circles. */
export function GroupsList() {
  const { allRooms, loaded } = useRooms();
  const summary = useSummaries();
  // Rooms that belong to a couple are left out here, so a user with only such a room gets the line
  // for an empty list.
  const groups = groupsOutsideCouples(allRooms);
  return (
    <>
      <InvitationsRow />
      {groups.map(({ id, name, isAdmin, disappearSeconds }) => (
        <MotionRow key={id}>
          <GlassChatRow
            name={name}
            tone="gold"
            {...summary(id, isAdmin ? "You're the admin" : "You're in this group")}
            disappearing={Boolean(disappearSeconds)}
            onPress={() => router.navigate(`/thread/${id}`)}
          />
        </MotionRow>
      ))}
      {!loaded && <RowsLoading />}
      {loaded && groups.length === 0 && <Nothing line="You're not in a group yet." />}
      <Button variant="secondary" label="Start a circle" onPress={() => router.navigate('/new/name')} />
      <Button variant="secondary" label="Join with an invite code" onPress={() => router.navigate('/join')} />
    </>
  );
}

/** What a row shows of a room: what was said last, when, and how much of it is unread. */
function useSummaries() {
  // The hooks run once per list and the returned function is called once per row, since a hook
  // must not be called inside a map whose length changes.
  const rows = useLastSaid();
  const now = new Date(useTick());
  return (roomId: string, fallback: string) => {
    // A room without a row gets the caller's fallback to work with, an empty time and 0 unread, so
    // GlassChatRow receives values it can draw in any case.
    const row = rows.get(roomId);
    return { last: lastLine(row, fallback), time: rowWhen(row?.lastAt, now) ?? '', unread: row?.unread ?? 0 };
  };
}

/**
 * uri is taken out because PersonRow finds the photo itself from userId.
 */
type PersonProps = Omit<Parameters<typeof GlassChatRow>[0], 'uri'> & { userId: string };

/**
 * This is a component of its own so that each row has its own usePersonPhoto call. Called in the
 * map of ChatsList, the number of hooks would change with the number of chats, which React
 * forbids.
 */
const PersonRow = ({ userId, ...row }: PersonProps) => <GlassChatRow {...row} uri={usePersonPhoto(userId)} />;

/**
 * It is drawn only for a count above 0, so the wording has to tell just one from several. The
 * names are left to /people, where pressing it leads.
 */
function WantToConnect({ count }: { count: number }) {
  const p = useDev2();
  return (
    <DashedRow accent>
      <Press
        accessibilityRole="button"
        hitSlop={space.g12}
        onPress={() => router.navigate('/people')}
        style={styles.fill}
      >
        <DText s="body.sm" color={p.accent.text}>
          {count === 1 ? 'Someone wants to connect' : `${count} people want to connect`}
        </DText>
      </Press>
    </DashedRow>
  );
}

function Nothing({ line, children }: { line: string; children?: ReactNode }) {
  const p = useDev2();
  return (
    <>
      <DText s="body.sm" color={p.muted}>
        {line}
      </DText>
      {children}
    </>
  );
}

/**
 * A screen reader meets the three blocks as one element with this label, not as three empty ones.
 */
const RowsLoading = () => (
  <View accessible role="group" accessibilityLabel="Loading chats" style={styles.loading}>
    {[0, 1, 2].map((row) => (
      <Shimmer key={row} height={82} radius={radius.lg} />
    ))}
  </View>
);

const styles = StyleSheet.create({ fill: { flex: 1 }, loading: { gap: space.g10 } });
