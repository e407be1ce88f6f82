/*
 * Lists up to four chats on the home screen, or invites the user to start one. Connections, rooms
 * and the last messages come from shared stores and are merged into one list by `homeChatList`;
 * the rows then get finished text. The component redraws when a store changes or the clock ticks.
 * Before loading is done it draws nothing, and an empty list becomes an invitation only if loading
 * did not fail.
 */
import { StyleSheet, View } from 'react-native';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTick } from '@/design/theme/useTick';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomStores } from '@/rooms/RoomsContext';
import { previewLine, rowWhen } from '@/rooms/unread/chatRow';
import { useLastSaid } from '@/rooms/unread/useLastSaid';
import { useStore } from '@/store';
import { Button } from '@/ui/dev2/Button';
import { IconBubble, IconPlus } from '@/ui/dev2/icons';
import { FourTiles } from './FourTiles';
import { type HomeChat, homeChatList } from './homeChatList';
import { HomeChatRow } from './HomeChatRow';
import { HomeSection } from './HomeSection';
import { PersonHex } from './PersonHex';
import { Disc } from './PromoCard';
import { RowsCard } from './RowsCard';
import { opens } from './opens';

/** The rest is on the tab of chats. */
const MOST = 4;

/** The chats in which something was said last. */
export function HomeChats() {
  const stores = useRoomStores();
  const isLoaded = useStore(stores.loaded);
  const hasFailed = useStore(stores.failed);
  // The order of this list decides which chats appear, because only its beginning is shown.
  const chats = homeChatList(useStore(stores.connections), useStore(stores.allRooms), useLastSaid());
  // Read from the tick, so times in the rows are worked out anew as the clock moves on. All rows
  // in one render use the same moment.
  const now = new Date(useTick());
  // These exits stand below the hooks, since React needs the same hooks to run in every render.
  if (!isLoaded) return null;
  // After a failure an empty list proves nothing, so "No chats yet" is held back. Chats that are
  // there are shown even then.
  if (chats.length === 0) return hasFailed ? null : <NoChats />;
  // Five chats give four rows and the link. With exactly four nothing is left out, so there is no
  // link.
  const link = chats.length > MOST ? { label: 'See all', onPress: opens('/signals') } : undefined;
  return (
    <HomeSection title="Chats" link={link}>
      <RowsCard inset={76}>
        {chats.slice(0, MOST).map((chat) => (
          <HomeChatRow
            key={chat.key}
            avatar={<Avatar name={chat.name} person={chat.person} />}
            name={chat.name}
            last={previewLine(chat.summary) ?? chat.fallback}
            time={rowWhen(chat.summary?.lastAt, now)}
            unread={chat.summary?.unread ?? 0}
            onPress={opens(`/thread/${chat.roomId}`)}
          />
        ))}
      </RowsCard>
    </HomeSection>
  );
}

/**
 * A chat without a person gets a gold shape with its name passed as the letter. Otherwise name and
 * tone come from the person, not from the chat.
 */
function Avatar({ person, name }: Pick<HomeChat, 'person' | 'name'>) {
  if (!person) return <Hex size={42} tone="gold" letter={name} />;
  return <PersonHex size={42} userId={person.userId} name={person.name} tone={person.tone} />;
}

/**
 * Shown when loading succeeded and found no chats. It puts the ways to add people next to the
 * invitation, so an empty home still leads somewhere.
 */
function NoChats() {
  const { accent, muted, onAccent } = useDev2();
  return (
    <View style={styles.none}>
      <View style={[styles.card, { borderColor: accent.rule }]}>
        <Disc size={52} colour={accent.wash}>
          <IconBubble size={22} color={accent.text} />
        </Disc>
        <DText s="row.strong">No chats yet</DText>
        <DText s="body.sm" color={muted} style={styles.invitation}>
          Add someone with your code and your first chat starts here.
        </DText>
      </View>
      <FourTiles />
      <Button variant="flat" label="Start a circle" icon={<IconPlus color={onAccent} />} onPress={opens('/new/name')} />
    </View>
  );
}

const styles = StyleSheet.create({
  none: { gap: space.g12 },
  card: {
    alignItems: 'center',
    gap: space.g8,
    padding: space.gutter,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  invitation: { maxWidth: 240, textAlign: 'center' },
});
