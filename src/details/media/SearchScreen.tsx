/*
 * Searches the history of one chat on the device as the user types, and lists the matches as cards
 * that lead to their place in the chat. History and people are read separately, and results show
 * only once both are there. The matches aren't kept in state: each render works them out from the
 * history, the trimmed query and the current time. The number of matches then drives how many
 * cards are drawn, which grows with scrolling. Each card finds its sender among the people by
 * member id.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import type { Message } from '@/backend/models/message';
import { clockOf, timeOf } from '@/backend/models/time';
import { counted } from '@/counted';
import { calledHere } from '@/rooms/lineSender';
import { NotHere } from '@/ui/routeStates';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { MotionList, MotionRow } from '@/design/motion';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { useTick } from '@/design/theme/useTick';
import { roomPeople } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import type { RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { matchRange, searchMessages } from '@/rooms/thread/messageSearch';
import { SearchField } from '../kit/controls';
import { GlassList, LoadingRows } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XKicker, XLine } from '../kit/texts';
import { MessageCard } from './MessageCard';
import { shortDay, sinceDay } from './times';
import { useChatHistory } from './useChatHistory';
import { useMoreAtEnd } from './useMoreAtEnd';

/** Finds words in a chat. */
export function SearchScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // Stands above the early return because hooks have to run in the same order on every render,
  // whether or not the id is one of a real room.
  const { bottom } = useSafeAreaInsets();
  if (!isRealRoom(id)) return <NotHere title="Search" />;
  return (
    <CoupleRoomLock roomId={id} title="Search">
      <KeyboardLift clearance={bottom}>
        <ChatSearch key={id} roomId={id} />
      </KeyboardLift>
    </CoupleRoomLock>
  );
}

export function ChatSearch({ roomId }: { roomId: string }) {
  const room = useRooms().roomOf(roomId);
  // A room that isn't known yet is called the same as a direct chat, so the sentences below read
  // well before the rooms are loaded.
  const chat = !room || room.kind === 'direct' ? 'this chat' : room.name;
  const { history, hasFailed } = useChatHistory(roomId, 'chatSearch.read');
  const people = usePeople(roomId);
  const [query, setQuery] = useState('');
  // Spaces around the words don't count: " walk " looks for "walk", and spaces alone are the same
  // as an empty field.
  const wanted = query.trim();
  const now = new Date(useTick());
  // The current time goes in with the visibility, so a new tick searches again with a new time.
  // Until there is a history the list is empty, which the screen tells apart from a search without
  // matches.
  const found = history ? searchMessages(history.messages, wanted, { ...history.visibility, now }) : [];
  const more = useMoreAtEnd(found.length);
  const searched = `${chat}${sinceDay(history?.since, now)}`;
  const field = (
    <SearchField
      autoFocus
      value={query}
      onChangeText={setQuery}
      placeholder="Search messages"
      accessibilityLabel="Search messages in this chat"
      returnKeyType="search"
    />
  );

  // The order of these cases matters. A failed history counts only if none was read before, so
  // results stay when a later reading fails. The people have to be ruled out as failed or null
  // before the last case, which searches them for senders. An empty query comes before the count,
  // or it would be reported as finding nothing.
  return (
    <Shell header={field} onScroll={more.onScroll}>
      {(hasFailed && history === null) || people === 'failed' ? (
        <XLine error>We couldn't load this chat to search it. Try again.</XLine>
      ) : history === null || people === null ? (
        <LoadingRows />
      ) : wanted === '' ? (
        <XLine>Type a word to find it in this chat.</XLine>
      ) : found.length === 0 ? (
        <XLine>
          Nothing in {searched} says "{wanted}".
        </XLine>
      ) : (
        <>
          <XKicker style={styles.count}>
            {counted(found.length, 'result')} in {searched}
          </XKicker>
          <GlassList>
            <MotionList>
              {found.slice(0, more.shown).map((message, index) => (
                <MotionRow key={message.id}>
                  <Result
                    roomId={roomId}
                    message={message}
                    query={wanted}
                    sender={people.find(({ memberId }) => memberId === message.senderMemberId)}
                    now={now}
                    last={index === found.length - 1}
                  />
                </MotionRow>
              ))}
            </MotionList>
          </GlassList>
        </>
      )}
    </Shell>
  );
}

type ResultProps = {
  roomId: string;
  message: Message;
  query: string;
  sender: RoomPerson | undefined;
  now: Date;
  last: boolean;
};

/**
 * The sender may be undefined, for instance when nobody among the people read has that member id;
 * the card then gets the neutral tone, and its letter comes from the name that calledHere gives.
 */
function Result({ roomId, message: { id, createdAt, body }, query, sender, now, last }: ResultProps) {
  const who = calledHere(sender);
  const text = body ?? '';
  // Only the spoken label has the full date and the time; the card itself shows the short day.
  const date = new Date(timeOf(createdAt)).toLocaleDateString();
  return (
    <MessageCard
      tone={sender?.isSelf ? 'you' : (sender?.tone ?? 'neutral')}
      letter={sender?.name || who}
      head={who}
      when={shortDay(createdAt, now)}
      body={text}
      mark={matchRange(text, query)}
      last={last}
      accessibilityLabel={`${who}, ${date} ${clockOf(createdAt)}: ${text}`}
      accessibilityHint="Opens the chat at this message"
      onPress={() => router.navigate({ pathname: '/thread/[id]', params: { id: roomId, at: id } })}
    />
  );
}

/** Null until they have been read. */
function usePeople(roomId: string): readonly RoomPerson[] | 'failed' | null {
  const [people, setPeople] = useState<RoomPerson[] | 'failed' | null>(null);
  useEffect(() => {
    let isCurrent = true;
    // Both outcomes pass through here, so that an answer that arrives after the screen has closed
    // or changed rooms is dropped.
    const take = (found: RoomPerson[] | 'failed') => isCurrent && setPeople(found);
    const read = () =>
      roomPeople(roomId).then(take, (error: unknown) => {
        report(error, 'chatSearch.read');
        take('failed');
      });
    const release = eachTimeOnline(read);
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId]);
  return people;
}

const styles = StyleSheet.create({ count: { marginBottom: 12 } });
