/*
 * Shows one other person: their presence, ways to reach them, the settings of the direct chat,
 * circles in common, and the rows for ending things. Two rooms are in play and must not be mixed
 * up. `room` is where the user came from and supplies presence, check-in and reporting, while
 * `chatId` is the chat of the two and supplies calls, search and chat settings. `chatId` can be
 * null, and then a part offering to connect replaces the chat rows. Blocking hides most of the
 * page but leaves common circles and the closing rows.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CallSettings } from '@/calls/CallSettings';
import { PersonActions } from '@/circles/people/PersonActions';
import { usePersonViews } from '@/circles/people/usePersonViews';
import { IconFlag } from '@/conversation/base/glyphs';
import { space } from '@/design/tokens/dev2Scales';
import { useBirthday } from '@/account/birthdays/useBirthday';
import { useHomeTime } from '@/presence/home/useHomeTime';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room, RoomMember } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { IconBubble } from '@/ui/dev2/icons';
import { birthdayAndSign } from '../birthdayAndSign';
import { ContactHead } from '../kit/people';
import { type QuickAction, QuickActions } from '../kit/QuickActions';
import { AppIcon, GlassList, GlassRow, RowIcon } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XLine } from '../kit/texts';
import { ChatRows } from './ChatRows';
import { CommonCircles } from './CommonCircles';
import { type ContactSheet, ContactSheets } from './ContactSheets';
import { IconBlock } from './glyphs';
import { presenceFacts } from './presenceFacts';
import { useBlocked } from './useBlocked';
import { useCallRoom } from './useCallRoom';
import { useChatSide } from './useChatSide';

/** `room` is where the user came from: the chat of the two, or a circle in which both are. */
type Props = { room: Room; them: RoomMember };

/** Somebody else: how they are, how to reach them, and the chat of the two. */
export function ContactInfo({ room, them }: Props) {
  const { name, userId, memberId, tone } = them;
  const { roomOf, refresh } = useRooms();
  // Presence is read from the room the user came from, so it is there even when the two have no
  // chat of their own.
  const ledger = useLedger(room.id);
  const now = useHomeTime(ledger);
  // May be undefined, while loading or when the person has no entry. The later reads of
  // `darkUntil` and `photoUri` use `?.` for that reason.
  const entry = ledger.entries.find((one) => one.memberId === memberId);
  const facts = presenceFacts(entry, name, room, { now, isLoading: ledger.loading });
  const { chatId, connectionId } = useOwnChat(room, userId);
  const side = useChatSide(chatId);
  // Null while unknown. The `!isBlocked` checks below treat that as not blocked, so the page
  // doesn't wait for the answer; only the Block row in Farewells holds back until it is known.
  const { isBlocked, set: setBlocked } = useBlocked(userId);
  const { notice, call } = useCallRoom(chatId);
  const [sheet, setSheet] = useState<ContactSheet | null>(null);

  // Returns the handler for one kind of call. The check on `chatId` also narrows its type, as a
  // call needs a real room id.
  const dial = (kind: 'audio' | 'video') => () => {
    if (chatId) void call({ id: chatId, name, toUser: userId, darkUntil: entry?.darkUntil }, kind);
  };
  // Covers the actions that need the chat of the two. It also keeps the null `chatId` in the
  // Message path and the empty id in the search parameters from being used.
  const disabled = chatId === null;
  // "Message" is left out when the user came from the direct chat, as that is where it would lead.
  // From a circle there are five actions, from the direct chat four.
  const actions: (QuickAction | false)[] = [
    !isDirect(room) && {
      key: 'message',
      label: 'Message',
      glyph: IconBubble,
      disabled,
      onPress: () => router.navigate(`/thread/${chatId}`),
    },
    { key: 'audio', label: 'Audio', glyph: 'phone', disabled, onPress: dial('audio') },
    { key: 'video', label: 'Video', glyph: 'video', disabled, onPress: dial('video') },
    {
      key: 'checkin',
      label: 'Check-in',
      glyph: 'flame',
      // Not disabled without a chat: it is addressed by the room the user came from and the member
      // id in that room, and both are present here.
      onPress: () => router.navigate({ pathname: '/flare', params: { room: room.id, to: memberId } }),
    },
    {
      key: 'search',
      label: 'Search',
      glyph: 'search',
      disabled,
      onPress: () => router.navigate({ pathname: '/chat-search/[id]', params: { id: chatId ?? '' } }),
    },
  ];
  // Without a picture the head gets no `onPhoto`, so there is nothing to open. The sheet stores
  // the uri itself, and so keeps showing it if the entry changes meanwhile.
  const uri = entry?.photoUri;

  return (
    <Shell title="Contact info">
      <ContactHead
        name={name}
        tone={tone}
        uri={uri}
        dim={facts.dim}
        onPhoto={uri ? () => setSheet({ kind: 'photo', uri }) : undefined}
        {...(!isBlocked && { feeling: facts.feeling, feelingLabel: facts.feelingLabel, rest: facts.rest })}
      />
      {isBlocked ? (
        <XLine center>
          You blocked {name}. You don't see each other's messages, presence or calls anywhere in Velmora.
        </XLine>
      ) : (
        <QuickActions actions={actions.filter((action) => action !== false)} />
      )}
      {notice && <XLine center>{notice}</XLine>}
      <CallSettings roomId={chatId} />
      {!chatId && !isBlocked && <NoChat name={name} userId={userId} darkUntil={entry?.darkUntil} />}
      {chatId && !isBlocked && (
        <ChatRows
          chatId={chatId}
          side={side}
          disappear={roomOf(chatId)?.disappearSeconds ?? null}
          canChangeDisappear
          onDisappearChanged={refresh}
        />
      )}
      {!isBlocked && <About them={them} facts={facts} />}
      <CommonCircles userId={userId} name={name} />
      <Farewells
        name={name}
        roomId={room.id}
        chatId={side.prefs.available ? chatId : null}
        connectionId={connectionId}
        isBlocked={isBlocked}
        onOpen={setSheet}
      />
      {sheet && <ContactSheets sheet={sheet} them={them} onBlocked={setBlocked} onClose={() => setSheet(null)} />}
    </Shell>
  );
}

/** The chat of the two and what connects them. A couple has its own room, which is not this. */
function useOwnChat(room: Room, userId: string): { chatId: string | null; connectionId: string | null } {
  const { connections } = useRooms();
  const isPartner = usePersonViews()(userId, false).standing === 'partner';
  // Only an accepted connection counts. One in another state gives neither a chat nor something to
  // delete.
  const connection = connections.find((one) => one.userId === userId && one.status === 'accepted');
  // A direct room is itself the chat. From a circle, a partner gives null even if an accepted
  // connection exists; anybody else gives the connection's room, or null without one.
  const chatId = isDirect(room) ? room.id : isPartner ? null : (connection?.roomId ?? null);
  // The connection is handed out only if it belongs to the chat shown. If the page shows room r1
  // and the connection points to r2, the id is null, so "Delete chat" can't remove a different
  // chat.
  return { chatId, connectionId: connection && connection.roomId === chatId ? connection.id : null };
}

type NoChatProps = { name: string; userId: string; darkUntil: string | null | undefined };

/**
 * Shown when there is no `chatId` and the person isn't known to be blocked. PersonActions gets the
 * current view of the person and offers what can be done from there.
 */
function NoChat({ name, userId, darkUntil }: NoChatProps) {
  const view = usePersonViews()(userId, false); // asked here, since the user may just have unblocked them
  return (
    <View style={styles.alone}>
      <XLine>You and {name} don't have a chat of your own yet, so there is nothing to search or call.</XLine>
      <PersonActions view={view} name={name} userId={userId} darkUntil={darkUntil} />
    </View>
  );
}

type AboutProps = { them: RoomMember; facts: ReturnType<typeof presenceFacts> };

function About({ them: { name, userId }, facts }: AboutProps) {
  // Three states: undefined is still loading and shows "…", null means none was added and shows
  // the line below the label, and a value is formatted and shown strong.
  const birthday = useBirthday(userId);
  return (
    <GlassList style={styles.next}>
      <GlassRow
        icon={<RowIcon name="cake" />}
        label="Birthday"
        value={birthday === undefined ? '…' : (birthdayAndSign(birthday) ?? undefined)}
        sub={birthday === null ? `${name} hasn't added one` : undefined}
        strong={Boolean(birthday)}
      />
      <GlassRow
        icon={<RowIcon name="pin" />}
        label="Place"
        value={facts.place}
        sub={facts.noPlace}
        strong={facts.isPlaceKnown}
        last
      />
    </GlassList>
  );
}

/**
 * Each nullable field switches one row off. With both ids null and `isBlocked` false, two rows
 * remain: Block and Report.
 */
type FarewellsProps = {
  name: string;
  roomId: string;
  /** Null when there is nothing to clear. */
  chatId: string | null;
  connectionId: string | null;
  /** Null while it is not known. */
  isBlocked: boolean | null;
  /**
   * Receives the sheet with the ids it needs, taken at the moment of the press.
   */
  onOpen: (sheet: ContactSheet) => void;
};

/** What ends something between the two. Each asks once more. */
function Farewells({ name, roomId, chatId, connectionId, isBlocked, onOpen }: FarewellsProps) {
  // The Report row is the one without a condition, which is why it can carry `last` whatever the
  // rows above do. It reports in the room the user came from, not in the chat of the two.
  return (
    <GlassList style={styles.next}>
      {chatId && (
        <GlassRow
          danger
          icon={<RowIcon danger name="bin" />}
          label="Clear chat"
          onPress={() => onOpen({ kind: 'clear', chatId })}
        />
      )}
      {connectionId && (
        <GlassRow
          danger
          icon={<RowIcon danger name="bin" />}
          label="Delete chat"
          onPress={() => onOpen({ kind: 'delete', connectionId })}
        />
      )}
      {isBlocked !== null && (
        <GlassRow
          danger
          icon={<AppIcon danger icon={IconBlock} />}
          label={`${isBlocked ? 'Unblock' : 'Block'} ${name}`}
          onPress={() => onOpen({ kind: isBlocked ? 'unblock' : 'block' })}
        />
      )}
      <GlassRow
        danger
        last
        icon={<AppIcon danger icon={IconFlag} />}
        label={`Report ${name}`}
        onPress={() => onOpen({ kind: 'report', roomId })}
      />
    </GlassList>
  );
}

const styles = StyleSheet.create({
  next: { marginTop: space.cardGap },
  alone: { gap: space.g12 },
});
