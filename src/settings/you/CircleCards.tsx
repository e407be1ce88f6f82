/*
 * Shows the user's circles as cards, two to a row, with a link to the full list. The rooms come
 * from `useRooms` and their people from a second hook, matched by room id, so the cards don't
 * depend on the order in which people are returned. A press on a card opens that circle's members.
 * With no rooms to show, a single cell holds either a placeholder or the invitation to start or
 * join.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { MotionList, MotionRow } from '@/design/motion';
import { Press } from '@/design/motion/Press';
import { Shimmer } from '@/design/motion/Shimmer';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import type { Room, RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { facesOf, useCirclePeople } from '@/rooms/useCirclePeople';
import { IconPlus } from '@/ui/dev2/icons';

/**
 * Shared by the cards and the placeholder, so the grid keeps its height when one replaces the
 * other. For cards it is a minimum, and longer text can make them taller.
 */
const CARD = 104;

/** The user's circles, with some of their people. */
export function CircleCards() {
  // `failed` matters while the list is empty: after a failed load the placeholder stays, since
  // offering to start a first circle could be wrong for somebody who has some. Rooms that are
  // there are shown even when `failed` is set.
  const { rooms, loaded, failed } = useRooms();
  const { accent } = useDev2();
  const people = useCirclePeople(rooms.map(({ id }) => id));
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <DText s="section" role="heading" style={styles.title}>
          Your circles
        </DText>
        <Press
          accessibilityRole="button"
          accessibilityLabel="See all your circles"
          hitSlop={14}
          onPress={() => router.navigate('/constellations')}
        >
          <DText s="body.sm" color={accent.text}>
            See all
          </DText>
        </Press>
      </View>
      <View style={styles.grid}>
        <MotionList>
          {rooms.map((room) => (
            <MotionRow key={room.id} style={styles.cell}>
              <CircleCard room={room} people={facesOf(people[room.id])} />
            </MotionRow>
          ))}
          {rooms.length === 0 && (
            <MotionRow style={styles.cell}>
              {loaded && !failed ? <StartOrJoin /> : <Shimmer height={CARD} radius={radius.lg} />}
            </MotionRow>
          )}
        </MotionList>
      </View>
    </View>
  );
}

/**
 * Shows at most four faces. Those after the first move 7 to the left over their neighbour, so four
 * of size 26 take 26 + 3 × 19 = 83. A name of nothing but spaces gives "?". The label speaks the
 * circle's name and the role, not the faces.
 */
function CircleCard({ room, people }: { room: Room; people: readonly RoomPerson[] }) {
  const { muted } = useDev2();
  // The number of lines the name may take comes from the hook, not from a fixed limit.
  const lines = useRoomyLine();
  const role = room.isAdmin ? 'Admin' : 'Member';
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${room.name}. ${role}`}
      onPress={() => router.navigate(`/members/${room.id}`)}
      style={styles.card}
    >
      <GlassBackdrop radius={radius.lg} />
      <View style={styles.faces}>
        {people.slice(0, 4).map(({ memberId, name, tone }, index) => (
          <Hex
            key={memberId}
            size={26}
            height={29}
            letterSize={10}
            tone={tone}
            letter={name.trim() || '?'}
            style={index > 0 && styles.over}
          />
        ))}
      </View>
      <View>
        <DText s="row.strong" numberOfLines={lines}>
          {room.name}
        </DText>
        <DText s="small" color={muted}>
          {role}
        </DText>
      </View>
    </Press>
  );
}

/**
 * Uses the card's own style, so it fills its cell like a circle would; the dashed border and
 * centred content are laid over that.
 */
function StartOrJoin() {
  const { accent } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel="Start or join a circle"
      onPress={() => router.navigate('/new/name')}
      style={[styles.card, styles.empty, { borderColor: accent.rule }]}
    >
      <View style={[styles.plus, { backgroundColor: accent.wash }]}>
        <IconPlus size={16} color={accent.text} />
      </View>
      <DText s="body.sm" color={accent.text}>
        Start or join
      </DText>
    </Press>
  );
}

/**
 * The padding of the cells makes the gap between columns, and the grid's negative margin takes the
 * same amount back at the outer edges, so the cards line up with the heading. `faces` has a
 * minimum height of 29, that of one face, so the row keeps its place while it has none.
 */
const styles = StyleSheet.create({
  section: { gap: space.g12 },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.g12, marginHorizontal: -space.g6 },
  cell: { width: '50%', paddingHorizontal: space.g6 },
  card: {
    minHeight: CARD,
    flexGrow: 1,
    justifyContent: 'space-between',
    gap: space.g10,
    padding: space.cardPad,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  empty: { alignItems: 'center', justifyContent: 'center', borderWidth: 1.5, borderStyle: 'dashed' },
  plus: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  faces: { flexDirection: 'row', minHeight: 29 },
  over: { marginLeft: -7 },
});
