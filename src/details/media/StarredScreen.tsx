/*
 * Lists starred messages, of one chat or of all, and lets the user open them or take the star off.
 * One reading brings the stars together with the members of their rooms, while the rooms
 * themselves come from the shared context; the list waits for both and drops stars whose room it
 * can't show. Holding a card opens its action, and only one card is open at a time. Unstarring
 * removes the card at once, then tells the server and reads everything again, so that the list
 * ends up with what is stored.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report, reported } from '@/backend/client/report';
import { clockOf } from '@/backend/models/time';
import { MotionList, MotionRow } from '@/design/motion';
import { useTick } from '@/design/theme/useTick';
import { SplitHeadline } from '@/design/type/headings';
import { calledHere } from '@/rooms/lineSender';
import { roomMembers } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import type { Room, RoomMember } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { markStarsChanged } from '@/rooms/stars/stars';
import { type StarredMessage, unstarMessage } from '@/rooms/stars/starsData';
import { useReading } from '@/rooms/useReading';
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
  // Without a real room id the list covers all chats. The key mounts it anew when the room
  // changes, which also closes an opened card.
  return <StarredList key={room} roomId={isRealRoom(room) ? room : undefined} />;
}

export function StarredList({ roomId }: { roomId: string | undefined }) {
  const { allRooms, loaded, failed: roomsFailed, loading, refresh } = useRooms();
  const { stars, members, hasFailed, unstar, reload } = useStarred(roomId);
  const [opened, setOpened] = useState<string | null>(null);
  const now = new Date(useTick());
  // Serves both to find a star's room and to decide what may show: couple rooms are left out here,
  // so their stars drop out of the list below.
  const rooms = new Map(allRooms.filter(({ kind }) => kind !== 'couple').map((room) => [room.id, room]));
  // Stars that aren't read yet also give an empty list, so the screen checks for null stars before
  // it says that nothing is starred.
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
              // The rooms are read again only if they were what failed; the stars are read again
              // in either case.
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
                      // Closes the action first, so that the card isn't still open if a later
                      // reading brings the star back.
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

/**
 * What a card says for a message that isn't text. Kinds without an entry read "A message".
 */
const WORDS = new Map([
  ['photo', 'A photo'],
  ['voice', 'A voice note'],
]);

type StarProps = {
  /**
   * Carries only the ids of its room and sender; their names are looked up in the room and members
   * passed beside it.
   */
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
  const who = calledHere(sender);
  // The room is named only in the list of all chats, and there not for a direct chat, where the
  // sender's name is enough.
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

type Starred = { stars: StarredMessage[]; members: Readonly<Record<string, readonly RoomMember[]>> };

/**
 * Stands in for an answer that isn't there yet, both when a star is removed and when members are
 * asked for.
 */
const NONE: Starred = { stars: [], members: {} };

/** In the chat that a star leads to, the user may delete or unstar a message: they are read again after that. */
function useStarred(roomId: string | undefined) {
  // The answer holds stars and members together, so the two always come from the same reading.
  const { answer, error, load, change } = useReading(() => readStarred(roomId), 'starred.read');

  async function unstar(messageId: string) {
    // Takes the star out of the shown answer before the server is asked, so the card goes at once.
    change((shown = NONE) => ({ ...shown, stars: shown.stars.filter((star) => star.messageId !== messageId) }));
    try {
      await unstarMessage(messageId);
      // Reached only when the server has accepted the change; a failed call skips it, and nobody
      // is told of a change that didn't happen.
      markStarsChanged();
    } catch (failure) {
      // The error goes no further than this report. The reading below runs after a failure too,
      // and shows the star again if it is still stored.
      report(failure, 'starred.unstar');
    }
    void load(); // an answer that was on its way may have brought it back
  }
  return {
    stars: answer?.stars ?? null,
    members: answer?.members ?? NONE.members,
    hasFailed: error !== null,
    unstar,
    reload: () => void load(),
  };
}

/**
 * Needs the stars first, as they name the rooms to ask about. If this first call fails, the whole
 * reading fails.
 */
async function readStarred(roomId: string | undefined): Promise<Starred> {
  const stars = await shownStars(roomId);
  // Each room once: stars in rooms A, A and B lead to two requests for members, not three.
  const rooms = [...new Set(stars.map((star) => star.roomId))];
  // A room whose members can't be read gets an empty list, so one failure costs the names in that
  // room but not the whole list; without the catch, Promise.all would reject.
  const people = rooms.map(async (id) => [id, (await roomMembers(id).catch(reported('starred.members'))) ?? []]);
  return { stars, members: Object.fromEntries(await Promise.all(people)) };
}

const styles = StyleSheet.create({ list: { marginTop: xs.afterHeadline }, failed: { gap: 12 } });
