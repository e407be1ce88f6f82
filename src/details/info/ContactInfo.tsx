import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PersonActions } from '@/circles/people/PersonActions';
import { usePersonViews } from '@/circles/people/usePersonViews';
import { ReportSheet } from '@/conversation/parts/ReportSheet';
import { space } from '@/design/tokens/dev2Scales';
import { useBirthday } from '@/plans/useBirthday';
import { useHomeTime } from '@/presence/home/useHomeTime';
import { useLedger } from '@/rooms/ledger/useLedger';
import type { Room, RoomMember } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { IconFlag } from '@/conversation/parts/glyphs';
import { IconBubble, IconLock } from '@/ui/dev2/icons';
import { birthdayAndSign } from '../birthdayAndSign';
import { ContactHead } from '../kit/people';
import { PhotoViewer } from '../kit/PhotoViewer';
import { type QuickAction, QuickActions } from '../kit/QuickActions';
import { AppIcon, GlassList, GlassRow, RowIcon } from '../kit/rows';
import { XLine } from '../kit/texts';
import { ChatRows } from './ChatRows';
import { CommonCircles } from './CommonCircles';
import { ContactSheets, type ContactSheet } from './ContactSheets';
import { presenceFacts } from './presenceFacts';
import { Shell } from './Shell';
import { useBlocked } from './useBlocked';
import { useCallRoom } from './useCallRoom';
import { useChatSide } from './useChatSide';

/** `room` is where the user came from: the chat of the two, or a circle in which both are. */
type Props = { room: Room; them: RoomMember };

/** Somebody else: how they are, how to reach them, and the chat of the two. */
export function ContactInfo({ room, them }: Props) {
  const { name, userId, memberId, tone } = them;
  const { connections, roomOf, refresh } = useRooms();
  const ledger = useLedger(room.id);
  const now = useHomeTime(ledger);
  const entry = ledger.entries.find((one) => one.memberId === memberId);
  const facts = presenceFacts(entry, name, room, { now, isLoading: ledger.loading });
  const view = usePersonViews()(userId, false);
  const chatId = isDirect(room) ? room.id : view.standing === 'connected' ? view.callRoom : null;
  const side = useChatSide(chatId);
  const connection = chatId ? connections.find(({ roomId }) => roomId === chatId) : undefined;
  const birthday = useBirthday(userId);
  const { isBlocked, set: setBlocked } = useBlocked(userId);
  const { notice, call } = useCallRoom(chatId);
  const [sheet, setSheet] = useState<ContactSheet | null>(null);
  const [isReporting, setReporting] = useState(false);
  const [isShown, setShown] = useState(false);

  const dial = (kind: 'audio' | 'video') => () => {
    if (chatId) void call({ id: chatId, name, toUser: userId, darkUntil: entry?.darkUntil ?? null }, kind);
  };
  const isAlone = chatId === null;
  const actions: (QuickAction | false)[] = [
    !isDirect(room) && {
      key: 'message',
      label: 'Message',
      glyph: IconBubble,
      disabled: isAlone,
      onPress: () => router.navigate(`/thread/${chatId}`),
    },
    { key: 'audio', label: 'Audio', glyph: 'phone', disabled: isAlone, onPress: dial('audio') },
    { key: 'video', label: 'Video', glyph: 'video', disabled: isAlone, onPress: dial('video') },
    {
      key: 'checkin',
      label: 'Check-in',
      glyph: 'flame',
      onPress: () => router.navigate({ pathname: '/flare', params: { room: room.id, to: memberId } }),
    },
    {
      key: 'search',
      label: 'Search',
      glyph: 'search',
      disabled: isAlone,
      onPress: () => router.navigate({ pathname: '/chat-search/[id]', params: { id: chatId ?? '' } }),
    },
  ];

  return (
    <Shell title="Contact info">
      <ContactHead
        name={name}
        tone={tone}
        uri={entry?.photoUri}
        dim={facts.dim}
        onPhoto={() => setShown(true)}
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
      {isAlone && !isBlocked && (
        <View style={styles.alone}>
          <XLine>You and {name} don't have a chat of your own yet, so there is nothing to search or call.</XLine>
          <PersonActions view={view} name={name} userId={userId} darkUntil={entry?.darkUntil} />
        </View>
      )}
      {chatId && !isBlocked && (
        <ChatRows
          chatId={chatId}
          side={side}
          disappear={roomOf(chatId)?.disappearSeconds ?? null}
          canChangeDisappear
          onDisappearChanged={refresh}
        />
      )}
      {!isBlocked && (
        <GlassList style={styles.next}>
          <GlassRow
            icon={<RowIcon name="cake" />}
            label="Birthday"
            value={birthday === undefined ? '…' : (birthdayAndSign(birthday) ?? `${name} hasn't added one`)}
            strong={Boolean(birthday)}
          />
          <GlassRow icon={<RowIcon name="pin" />} label="Place" value={facts.place} strong={facts.isPlaceKnown} last />
        </GlassList>
      )}
      <CommonCircles userId={userId} name={name} />
      <GlassList style={styles.next}>
        {chatId && side.prefs.available && (
          <GlassRow danger icon={<RowIcon danger name="bin" />} label="Clear chat" onPress={() => setSheet('clear')} />
        )}
        {connection && (
          <GlassRow
            danger
            icon={<RowIcon danger name="bin" />}
            label="Delete chat"
            onPress={() => setSheet('delete')}
          />
        )}
        {isBlocked !== null && (
          <GlassRow
            danger
            icon={<AppIcon danger icon={IconLock} />}
            label={`${isBlocked ? 'Unblock' : 'Block'} ${name}`}
            onPress={() => setSheet(isBlocked ? 'unblock' : 'block')}
          />
        )}
        <GlassRow
          danger
          last
          icon={<AppIcon danger icon={IconFlag} />}
          label={`Report ${name}`}
          onPress={() => setReporting(true)}
        />
      </GlassList>

      {sheet && (
        <ContactSheets
          sheet={sheet}
          them={them}
          chatId={chatId}
          connectionId={connection?.id}
          onBlocked={setBlocked}
          onClose={() => setSheet(null)}
        />
      )}
      {isReporting && (
        <ReportSheet what={name} memberId={memberId} constellationId={room.id} onClose={() => setReporting(false)} />
      )}
      {isShown && (
        <PhotoViewer uri={entry?.photoUri ?? null} label={`${name}'s picture`} onClose={() => setShown(false)} />
      )}
    </Shell>
  );
}

const styles = StyleSheet.create({
  next: { marginTop: space.cardGap },
  alone: { gap: space.g12 },
});
