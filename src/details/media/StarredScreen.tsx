import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { clockOf } from '@/backend/models/time';
import { MotionList, MotionRow } from '@/design/motion';
import { useFocused } from '@/design/motion/useAwake';
import { useTick } from '@/design/theme/useTick';
import { SplitHeadline } from '@/design/type/headings';
import { roomMembers } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import type { Room, RoomMember } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { markStarsChanged } from '@/rooms/stars/stars';
import { type StarredMessage, unstarMessage } from '@/rooms/stars/starsData';
import { Button } from '@/ui/dev2/Button';
import { xs } from '../kit/chatx';
import { GlassList, LoadingRows } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XLine } from '../kit/texts';
import { FootNote, MessageCard } from './MessageCard';
import { shownStars } from './shownStars';
import { shortDay } from './times';
import { useMoreAtEnd } from './useMoreAtEnd';

/** The messages that the user has starred: those of one chat, or of all. */
export function StarredScreen() {
  const { room } = useLocalSearchParams<{ room?: string }>();
  return <StarredList roomId={isRealRoom(room) ? room : undefined} />;
}

export function StarredList({ roomId }: { roomId: string | undefined }) {
  const { allRooms, loaded, failed: roomsFailed, loading, refresh } = useRooms();
  const { stars, members, hasFailed, unstar, reload } = useStarred(roomId);
  const [opened, setOpened] = useState<string | null>(null);
  const now = new Date(useTick());
  const rooms = new Map(allRooms.filter(({ kind }) => kind !== 'couple').map((room) => [room.id, room]));
  const shown = stars?.filter((star) => rooms.has(star.roomId)) ?? [];
  const more = useMoreAtEnd(shown.length);
  return (
    <Shell title="Starred messages" onScroll={more.onScroll}>
      <SplitHeadline lead="Kept for" tail="later." size={30} />
      {hasFailed || roomsFailed ? (
        <View style={styles.failed}>
          <XLine error>We couldn't load your starred messages. Try again.</XLine>
          <Button
            variant="secondary"
            label="Try again"
            busy={loading}
            onPress={() => {
              if (roomsFailed) void refresh();
              reload();
            }}
          />
        </View>
      ) : stars === null || !loaded ? (
        <LoadingRows top={xs.afterHeadline} />
      ) : shown.length === 0 ? (
        <XLine>
          {roomId
            ? 'Nothing starred in this chat. Hold a message and choose Star to keep it here.'
            : 'Nothing starred yet. Hold a message in any chat and choose Star to keep it here.'}
        </XLine>
      ) : (
        <>
          <GlassList style={styles.list}>
            <MotionList>
              {shown.slice(0, more.shown).map((star, index) => (
                <MotionRow key={star.messageId}>
                  <Star
                    star={star}
                    room={roomId ? undefined : rooms.get(star.roomId)}
                    members={members[star.roomId] ?? []}
                    now={now}
                    last={index === shown.length - 1}
                    isOpen={opened === star.messageId}
                    onHold={() => setOpened(opened === star.messageId ? null : star.messageId)}
                    onUnstar={() => {
                      setOpened(null);
                      void unstar(star.messageId);
                    }}
                  />
                </MotionRow>
              ))}
            </MotionList>
          </GlassList>
          <FootNote>Hold a message and tap Unstar to remove it.</FootNote>
        </>
      )}
    </Shell>
  );
}

const WORDS = new Map([
  ['photo', 'A photo'],
  ['voice', 'A voice note'],
]);

type StarProps = {
  star: StarredMessage;
  /** Named beside the sender, where the list shows several. */
  room: Room | undefined;
  members: readonly RoomMember[];
  now: Date;
  last: boolean;
  isOpen: boolean;
  onHold: () => void;
  onUnstar: () => void;
};

function Star({ star, room, members, now, last, isOpen, onHold, onUnstar }: StarProps) {
  const { messageId, roomId, kind, createdAt, senderMemberId } = star;
  const sender = members.find(({ memberId }) => memberId === senderMemberId);
  const who = sender?.isSelf ? 'You' : sender?.name || 'Someone';
  const head = room && room.kind !== 'direct' ? `${who} · ${room.name}` : who;
  const body = kind === 'text' ? (star.body ?? '') : (WORDS.get(kind) ?? 'A message');
  return (
    <MessageCard
      tone={sender?.isSelf ? 'you' : (sender?.tone ?? 'neutral')}
      letter={who}
      head={head}
      when={shortDay(createdAt, now)}
      body={body}
      last={last}
      accessibilityLabel={`${head}, ${clockOf(createdAt)}: ${body}`}
      accessibilityHint="Opens the chat at this message. Hold to unstar it."
      action={isOpen ? { label: 'Unstar', onPress: onUnstar } : null}
      onPress={() => router.navigate({ pathname: '/thread/[id]', params: { id: roomId, at: messageId } })}
      onLongPress={onHold}
    />
  );
}

type Members = Readonly<Record<string, readonly RoomMember[]>>;

function useStarred(roomId: string | undefined) {
  const [held, setHeld] = useState<{ stars: StarredMessage[]; members: Members } | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const [asked, setAsked] = useState(0);
  const isFocused = useFocused(); // in the chat that it opens, the user may delete or unstar one
  const reload = () => setAsked((count) => count + 1);

  useEffect(() => {
    if (!isFocused) return;
    let isCurrent = true;
    async function read() {
      try {
        const found = await shownStars(roomId);
        const rooms = [...new Set(found.map((star) => star.roomId))];
        const people = rooms.map(async (id) => [id, (await roomMembers(id).catch(reported('starred.members'))) ?? []]);
        const known = await Promise.all(people);
        if (!isCurrent) return;
        setHeld({ stars: found, members: Object.fromEntries(known) });
        setFailed(false);
      } catch (error) {
        report(error, 'starred.read');
        if (isCurrent) setFailed(true);
      }
    }
    const release = eachTimeOnline(read);
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId, asked, isFocused]);

  async function unstar(messageId: string) {
    setHeld((last) => last && { ...last, stars: last.stars.filter((star) => star.messageId !== messageId) });
    try {
      await unstarMessage(messageId);
      markStarsChanged();
    } catch (error) {
      report(error, 'starred.unstar');
      reload();
    }
  }
  return { stars: held?.stars ?? null, members: held?.members ?? {}, hasFailed, unstar, reload };
}

const styles = StyleSheet.create({ list: { marginTop: xs.afterHeadline }, failed: { gap: 12 } });
